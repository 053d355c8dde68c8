/*
 * Keeps one entry per path and fills it when somebody asks. Start lists the files under the root
 * and notes in each entry which file is its picture, sound, font or text; the loaders then read
 * that file on first use and leave the result in the entry. Preload hands pictures and sounds to
 * worker threads, whose jobs write into the same entries, so a loader finishes the job before it
 * looks at the result. A picture, sound or font that can't be read loses its file name, which
 * makes later calls return none without another try.
 */
#include "Engine/Resources/Resources.h"

#include <algorithm>
#include <map>
#include <optional>

#include "Engine/Audio/AudioClip.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Workers.h"
#include "Engine/Graphics/Sprite.h"
#include "Engine/Text/Font.h"

namespace {

constexpr int Decoders = 3;  // the game needs a core for itself, and phones have few fast ones

struct PictureSettings {
    float density = 32.0f;
    Vector2 pivot{0.5f, 0.5f};
    Border border;
    Texture::Filter filter = Texture::Filter::Smooth;
};

// Everything that lies under one path: files that differ in their extension alone.
struct Entry {
    std::string picture, sound, font, text;  // files; empty = none of this kind
    TexturePtr texture;
    SpritePtr sprite;
    AudioClipPtr clip;
    FontPtr loadedFont;
    std::optional<std::string> content;
    Workers::JobPtr pictureJob, soundJob;  // under way on another thread, or done there
};

struct State {
    std::string root;
    // The order matters: paths with a common prefix lie next to each other, which Below relies on.
    // std::less<> allows look-ups by string_view without building a string.
    std::map<std::string, Entry, std::less<>> entries;
    std::map<std::string, PictureSettings, std::less<>> pictures;  // by path prefix
    std::map<std::string, std::vector<Resources::NamedSprite>, std::less<>> folders;
    Workers decoders{Decoders};  // declared last: their threads must end before the entries are destroyed
};
// Made at first use, so it doesn't depend on the order in which statics of different files are
// initialised.
State& All() {
    static State s_state;
    return s_state;
}

Entry* Find(std::string_view path) {
    const auto found = All().entries.find(path);
    return found == All().entries.end() ? nullptr : &found->second;
}

// std::ranges::subrange would do, but clang 14 can't compile it.
struct EntryRange {
    using Iterator = decltype(State::entries)::iterator;
    Iterator first, last;

    Iterator begin() const { return first; }
    Iterator end() const { return last; }
};

// All entries whose path begins with the prefix.
EntryRange Below(std::string_view prefix) {
    auto& entries = All().entries;
    // The first path that isn't less than the prefix; those that begin with it follow without a
    // gap. With "Arm", "Art/A", "Art/B" and "Box", the prefix "Art/" gives the two in the middle.
    // If none fits, first equals last and the range is empty.
    const auto first = entries.lower_bound(prefix);
    auto last = first;
    while (last != entries.end() && last->first.starts_with(prefix)) ++last;
    return {first, last};
}

// Points into the entry, so that Start can fill the place in. The extension has to include its
// dot; an unknown one gives null.
std::string* FileOf(Entry& entry, std::string_view extension) {
    if (extension == ".png") return &entry.picture;
    if (extension == ".wav" || extension == ".ogg" || extension == ".mp3") return &entry.sound;
    if (extension == ".ttf" || extension == ".otf") return &entry.font;
    if (extension == ".json" || extension == ".txt" || extension == ".csv") return &entry.text;
    return nullptr;
}

// A file that is there but can't be read is a defect and gets logged; a missing file doesn't.
TexturePtr DecodePicture(const std::string& file) {
    TexturePtr texture = Resources::ReadPicture(file);
    if (!texture) Log::Warning("[Resources] {} is no readable picture", file);
    return texture;
}

AudioClipPtr DecodeSound(const std::string& file) {
    const AudioClip::Loaded loaded = AudioClip::FromFile(file);
    if (!loaded.clip) Log::Warning("[Resources] {} is no readable sound: {}", file, loaded.error);
    return loaded.clip;
}

// Without the file all pictures keep the defaults; one that doesn't parse is logged and changes
// nothing either.
void ReadPictureSettings(const std::string& file) {
    const auto text = Files::ReadText(file);
    if (!text) return;
    std::string error;
    const JsonDocument document = JsonDocument::Parse(*text, &error);
    if (!document) return Log::Error("[Resources] {}: {}", file, error);

    const JsonValue table = document.Root();
    for (size_t i = 0; i < table.Count(); ++i) {
        const JsonValue row = table.At(i), pivot = row["pivot"], border = row["border"];
        PictureSettings settings;
        settings.density = row["density"].AsFloat(settings.density);
        if (pivot) settings.pivot = {pivot.At(0).AsFloat(), pivot.At(1).AsFloat()};
        if (border) {
            settings.border = {border.At(0).AsFloat(), border.At(1).AsFloat(), border.At(2).AsFloat(),
                               border.At(3).AsFloat()};
        }
        // Any other text, or none, leaves the filter smooth.
        if (row["filter"].AsText() == "point") settings.filter = Texture::Filter::Point;
        All().pictures[std::string(table.NameAt(i))] = settings;
    }
}

// The longest prefix wins: for "Art/Items/Sword", "Art/Items/" with 10 characters beats "Art/"
// with 4. An empty prefix fits every path and loses to any other that fits.
PictureSettings SettingsOf(std::string_view path) {
    const PictureSettings* best = nullptr;
    size_t longest = 0;
    for (const auto& [prefix, settings] : All().pictures) {
        if (!path.starts_with(prefix) || (best && prefix.size() < longest)) continue;
        best = &settings;
        longest = prefix.size();
    }
    return best ? *best : PictureSettings{};
}

void LoadPicture(std::string_view path, Entry& entry) {
    if (entry.sprite || entry.picture.empty()) return;
    // While a job is set, the texture may still be written by another thread, so it is read only
    // after Finish. A job that ended without a texture isn't decoded a second time here.
    if (entry.pictureJob) {
        entry.pictureJob->Finish();
        entry.pictureJob = nullptr;
    } else if (!entry.texture) {
        entry.texture = DecodePicture(entry.picture);
    }
    if (!entry.texture) {
        entry.picture.clear();  // logged once, then it counts as missing
        return;
    }
    // The job only decodes; settings and sprite are added here, on the thread that loads.
    const PictureSettings settings = SettingsOf(path);
    entry.texture->SetFilter(settings.filter);
    entry.sprite = Sprite::Create(entry.texture, settings.density, settings.pivot, settings.border);
}

}  // namespace

SpritePtr Resources::LoadSprite(std::string_view path) {
    Entry* entry = Find(path);
    if (!entry) return nullptr;
    LoadPicture(path, *entry);
    return entry->sprite;
}

// Goes through the sprite, so that the texture has its filter set and both share one picture.
TexturePtr Resources::LoadTexture(std::string_view path) {
    const SpritePtr sprite = LoadSprite(path);
    return sprite ? sprite->GetTexture() : nullptr;
}

AudioClipPtr Resources::LoadSound(std::string_view path) {
    Entry* entry = Find(path);
    if (!entry || entry->sound.empty()) return nullptr;
    // Before anything else: until then the clip belongs to the thread that decodes it.
    if (entry->soundJob) std::exchange(entry->soundJob, nullptr)->Finish();
    else if (!entry->clip) entry->clip = DecodeSound(entry->sound);
    // Logged by DecodeSound already; without a file name the next call returns at the check above.
    if (!entry->clip) entry->sound.clear();
    return entry->clip;
}

FontPtr Resources::LoadFont(std::string_view path) { return LoadFont(path, FontOptions{}); }

FontPtr Resources::LoadFont(std::string_view path, const FontOptions& options) {
    Entry* entry = Find(path);
    // Covers three cases: an unknown path gives null, a loaded font is returned whatever the
    // options, and an entry without a font file returns its empty handle.
    if (!entry || entry->loadedFont || entry->font.empty()) return entry ? entry->loadedFont : nullptr;
    entry->loadedFont = Font::FromFile(entry->font, options);
    if (!entry->loadedFont) {
        Log::Warning("[Resources] {} is no readable font", entry->font);
        entry->font.clear();
    }
    return entry->loadedFont;
}

// The pointer leads into the entry and holds until Reset. A file that couldn't be read is tried
// again at the next call, since its name stays.
const std::string* Resources::LoadText(std::string_view path) {
    Entry* entry = Find(path);
    if (!entry || entry->text.empty()) return nullptr;
    if (!entry->content) entry->content = Files::ReadText(entry->text);
    return entry->content ? &*entry->content : nullptr;
}

// The list is built once per folder and kept, even when it is empty. Map elements don't move, so
// the reference holds until Reset.
const std::vector<Resources::NamedSprite>& Resources::LoadAllSprites(std::string_view folder) {
    while (folder.ends_with('/')) folder.remove_suffix(1);
    const auto known = All().folders.find(folder);
    if (known != All().folders.end()) return known->second;

    std::vector<std::pair<std::string, std::string>> found;  // name, path
    // The slash keeps neighbours out: "Art/Items" must not take in "Art/Items2/Sword".
    for (const auto& [path, entry] : Below(std::string(folder) + "/")) {
        if (!entry.picture.empty()) found.emplace_back(Files::Name(path), path);
    }
    // Pairs compare by name first and then by path, so equal names from different subfolders have
    // a fixed order.
    std::ranges::sort(found);
    std::vector<NamedSprite>& sprites = All().folders[std::string(folder)];
    for (const auto& [name, path] : found) {
        // Pictures that can't be decoded are left out.
        if (SpritePtr sprite = LoadSprite(path)) sprites.push_back({name, std::move(sprite)});
    }
    return sprites;
}

// Asks the index alone, so a path still counts after its file proved unreadable.
bool Resources::Exists(std::string_view path) { return Find(path) != nullptr; }

// Uses nothing of the shared state, because decoding threads come here through DecodePicture.
TexturePtr Resources::ReadPicture(const std::string& file) {
    const auto bytes = Files::ReadBytes(file);
    return bytes ? Texture::FromPng({reinterpret_cast<const uint8_t*>(bytes->data()), bytes->size()}) : nullptr;
}

void Resources::Preload(std::string_view folder) {
    for (auto& [path, entry] : Below(folder)) {
        // Entries never move, and nobody else touches what a job fills in before it is finished.
        if (!entry.picture.empty() && !entry.pictureJob && !entry.texture) {
            entry.pictureJob = All().decoders.Add([&entry = entry] { entry.texture = DecodePicture(entry.picture); });
        }
        // The job is tested before the clip: while one is set, the clip may be in the hands of
        // another thread. The same test keeps a repeated Preload from adding a second job.
        if (!entry.sound.empty() && !entry.soundJob && !entry.clip) {
            entry.soundJob = All().decoders.Add([&entry = entry] { entry.clip = DecodeSound(entry.sound); });
        }
    }
}

// The entries keep their jobs, so a later load still goes through Finish.
void Resources::StopPreloading() { All().decoders.Stop(); }

void Resources::Start(const std::string& root) {
    // A second start with the same root keeps everything that is loaded.
    if (All().root == root && !root.empty()) return;
    Reset();
    All().root = root;
    for (const std::string& file : Files::ListRecursively(root)) {
        const std::string extension = Files::Extension(file);
        // Root "Data" and file "Data/Art/a.png" cut 4 + 1 characters, which leaves "Art/a.png";
        // without the extension the path is "Art/a".
        std::string path = file.substr(root.size() + (root.ends_with('/') ? 0 : 1));
        path.resize(path.size() - extension.size());
        Entry& entry = All().entries[path];
        std::string* place = FileOf(entry, extension);
        // The first file listed keeps the place when two of a kind share a path, such as a.wav and
        // a.ogg.
        if (place && place->empty()) *place = file;
    }
    ReadPictureSettings(Files::Join(root, "pictures.json"));
}

void Resources::Reset() {
    State& state = All();
    // Has to come first: the jobs hold references into the entries that are cleared below.
    state.decoders.Stop();
    state.root.clear();
    state.entries.clear();
    state.pictures.clear();
    state.folders.clear();
}
