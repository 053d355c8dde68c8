/*
 * Turns a word into a file name and looks for its recording in the installed folders, then falls
 * back to the shipped one. ToSafeFileStem makes the name for installed and shipped files alike, so
 * a change to it must match the names of the recordings.
 */
#include "Data/Words/WordAudioPaths.h"

#include "Data/Words/DictRuntimeBootstrap.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Text.h"

namespace {

// The order of the extensions decides when a word has several recordings: mp3 wins over wav, and
// wav over ogg.
std::string FindInDir(const std::string& dir, const std::string& safeStem) {
    for (const char* extension : {".mp3", ".wav", ".ogg"}) {
        const std::string path = Files::Join(dir, safeStem + extension);
        if (Files::Exists(path)) return path;
    }
    return "";
}

}  // namespace

std::string WordAudioPaths::ToSafeFileStem(std::string_view english) {
    std::string stem;
    for (const char32_t character : Text::Characters(Text::Trim(english))) {
        // Hyphens stay, so "mother-in-law" keeps its form. Each other unsafe character becomes one
        // underscore, which also keeps path separators out of the name.
        const bool safe = Text::IsWordCharacter(character) || character == U'-';
        Text::Append(stem, safe ? character : U'_');
    }
    return stem;
}

std::string WordAudioPaths::ResolveExistingFile(int vocabId, std::string_view english) {
    const std::string stem = ToSafeFileStem(english);
    if (stem.empty()) return "";
    const std::string audio = Files::Join(DictRuntimeBootstrap::ResolvedDictRoot(), "audio");
    const std::string path = FindInDir(audio, stem);
    const VocabMeta* book = VocabRegistry::GetMeta(vocabId);
    // The common audio folder comes first; the folder with the book's name is searched only when
    // nothing was found there. An unknown book id therefore still finds common recordings.
    return path.empty() && book && !book->Name.empty() ? FindInDir(Files::Join(audio, book->Name), stem) : path;
}

std::string WordAudioPaths::ResolvePlayableUrl(int vocabId, std::string_view english) {
    const std::string path = ResolveExistingFile(vocabId, english);
    return path.empty() ? ShippedFile(english) : Files::ToAddress(path);
}

std::string WordAudioPaths::ShippedFile(std::string_view english) {
    const std::string stem = ToSafeFileStem(english);
    return stem.empty() ? "" : Folders::StreamingAssets() + "/dict/audio/" + stem + ".mp3";
}
