#include "Data/Words/DictRuntimeBootstrap.h"

#include <stop_token>

#include "Core/DeviceRuntimeLog.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/Base/Codecs.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Base/Text.h"
#include "Engine/Base/Workers.h"
#include "Engine/Scene/Pending.h"

namespace {

constexpr const char* Tag = "Dict";
constexpr const char* PackVersionMarkerName = ".dict_pack_version";
constexpr const char* LegacyReadyMarkerName = ".ready_v2";
constexpr uint64_t RoomForRecordings = 150 << 20;  // bytes: three times their size, so that the save has room as well

struct Installation {
    bool isReady = false;
    std::stop_source stop;
    Workers worker{1};

    ~Installation() { stop.request_stop(); }  // closing the game doesn't wait until all recordings are unpacked
};
ProcessState<Installation> s_installation;

// Copies one shipped file. Until the copy is complete, the old file stays.
bool ExtractStreamingFile(const std::string& relativeUnderStreaming, const std::string& destPath) {
    const std::string source = Files::Join(Folders::StreamingAssets(), relativeUnderStreaming);
    std::string error;
    const auto bytes = Files::ReadBytes(source, &error);
    if (!bytes) {
        DeviceRuntimeLog::Warn(Tag, "extract miss", relativeUnderStreaming + " err=" + error + " url=" + source);
        return false;
    }
    if (!Files::ReplaceDurably(destPath, *bytes, &error)) {
        DeviceRuntimeLog::Exception(Tag, error, "write " + destPath);
        return false;
    }
    return true;
}

bool CopyBooks() {
    bool complete = true;
    for (const std::string& name : VocabRegistry::CsvFileNamesForBootstrap()) {
        complete = DictRuntimeBootstrap::InstallBook(name) && complete;
    }
    return complete;
}

// Unpacks into a temporary folder and renames it when it is complete, so that half of the recordings never count as
// installed. False when the next start should try again.
bool UnpackAudio(const std::string& root, const std::stop_token& stop) {
    const std::string archive = Files::Join(Folders::StreamingAssets(), "dict/audio.zip");
    if (!Files::Exists(archive)) {
        DeviceRuntimeLog::Warn(Tag, "audio.zip missing in StreamingAssets", "voice pronunciations will be unavailable");
        return true;
    }
    const std::string audio = Files::Join(root, "audio");
    const std::string unfinished = audio + ".part";
    std::string error;
    const bool isClean = Files::Delete(unfinished, &error);
    if (Files::FreeSpace(root) < RoomForRecordings) {
        DeviceRuntimeLog::Warn(Tag, "no room for recordings", "words are heard from the pack");
        return false;
    }
    const bool unpacked =
        isClean && Codecs::Unzip(archive, unfinished, &error, {}, stop) &&
        Files::Write(Files::Join(unfinished, PackVersionMarkerName), DictRuntimeBootstrap::PackVersion(), &error) &&
        Files::FlushAll(unfinished, &error) && Files::Delete(audio, &error) && Files::Rename(unfinished, audio, &error);
    if (unpacked || stop.stop_requested()) return unpacked;
    DeviceRuntimeLog::Exception(Tag, error, "audio.zip extract failed");
    Files::Delete(unfinished);
    return false;
}

void WriteMarker(const std::string& root) {
    std::string error;
    if (!Files::Replace(Files::Join(root, PackVersionMarkerName), DictRuntimeBootstrap::PackVersion(), &error) ||
        !Files::Delete(Files::Join(root, LegacyReadyMarkerName), &error)) {
        DeviceRuntimeLog::Exception(Tag, error, "write pack version marker failed");
    }
}

// The version that was installed last. The books and the recordings have a marker file each, in their own folders,
// because one can be installed without the other.
std::string ReadMarker(const std::string& folder) {
    const std::string path = Files::Join(folder, PackVersionMarkerName);
    if (!Files::Exists(path)) return "";
    std::string error;
    const auto text = Files::ReadText(path, &error);
    if (!text) DeviceRuntimeLog::Exception(Tag, error, "read pack version marker");
    return text.value_or("");
}

bool HasCurrentAudio(const std::string& root) {
    using namespace DictRuntimeBootstrap;
    return HasExtractedAudio(root) && !NeedsDictExtract(ReadMarker(Files::Join(root, "audio")), PackVersion());
}

// True when the installed file is shorter than the shipped one and has the same beginning. A power cut can do that to a
// book that older versions installed without an fsync.
bool IsCutOff(const std::string& root, const std::string& book) {
    const std::string installed = Files::Join(root, book),
                      shipped = Files::Join(Folders::StreamingAssets(), "dict/" + book);
    const auto size = Files::Size(installed), whole = Files::Size(shipped);
    if (!whole || size.value_or(0) >= *whole) return false;
    const Bytes beginning = Files::ReadBytes(installed).value_or(Bytes());
    return Files::ReadBytes(shipped).value_or(Bytes()).starts_with(beginning);
}

void MendBooks(const std::string& root) {
    for (const std::string& book : VocabRegistry::CsvFileNamesForBootstrap()) {
        if (IsCutOff(root, book)) DictRuntimeBootstrap::InstallBook(book);
    }
}

void InstallRecordings(const std::string& root, bool hasBooks, const std::stop_token& stop) {
    const bool hasAudio = HasCurrentAudio(root) || UnpackAudio(root, stop);
    // Without the marker the next start tries again, for example when there was no room for the recordings.
    if (hasBooks && hasAudio) WriteMarker(root);
}

}  // namespace

Routine DictRuntimeBootstrap::EnsureReadyCoroutine() {
    if (s_installation->isReady) co_return;
    const std::string root = ResolvedDictRoot();
    Files::CreateFolder(Files::Join(root, "audio"));
    if (NeedsDictExtract(ReadMarker(root), PackVersion())) {
        const Pending<bool> hasBooks;
        s_installation->worker.Add([root, hasBooks] { hasBooks.Complete(CopyBooks()); });
        co_await Until(hasBooks);
        // The game goes on while thousands of recordings are unpacked. Until then they are played from the shipped
        // pack.
        s_installation->worker.Add([root, hasAll = hasBooks.Result(), stop = s_installation->stop.get_token()] {
            InstallRecordings(root, hasAll, stop);
        });
    } else {
        MendBooks(root);
    }
    s_installation->isReady = true;
}

bool DictRuntimeBootstrap::InstallBook(const std::string& fileName) {
    return ExtractStreamingFile("dict/" + fileName, Files::Join(ResolvedDictRoot(), fileName));
}

bool DictRuntimeBootstrap::IsReady() { return s_installation->isReady; }
bool DictRuntimeBootstrap::IsUnpacking() { return s_installation->worker.IsBusy(); }

std::string DictRuntimeBootstrap::ResolvedDictRoot() { return Files::Join(Folders::PersistentData(), "dict"); }

std::string DictRuntimeBootstrap::PackVersion() {
    return
#include <DictPackVersion.inc>
        ;
}

bool DictRuntimeBootstrap::NeedsDictExtract(std::string_view packVersionMarkerText, std::string_view packVersion) {
    return Text::Trim(packVersionMarkerText) != packVersion;
}

bool DictRuntimeBootstrap::HasExtractedAudio(const std::string& destRoot) {
    return !Files::ListRecursively(Files::Join(destRoot, "audio"), "*.mp3").empty();
}
