/*
 * Keeps the settings in memory as one ordered map of whole numbers and texts, backed by a JSON
 * file in the folder for persistent data. Getters and setters go through Current, which reads the
 * file on first use. Setters only mark the state as changed; Save writes the whole map and clears
 * the mark.
 */
#include "Engine/Base/Preferences.h"

#include <variant>

#include "Engine/Base/Files.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/Log.h"

namespace Preferences {

namespace {

using Value = std::variant<int, std::string>;

struct State {
    std::string path;  // empty until the file was read
    OrderedMap<std::string, Value> values;
    bool hasChanged = false;
};
State& Shared() {
    static State s_state;
    return s_state;
}

void Read(State& state) {
    if (!Files::Exists(state.path)) return;
    std::string error;
    const std::optional<std::string> text = Files::ReadText(state.path, &error);
    const JsonDocument document = text ? JsonDocument::Parse(*text, &error) : JsonDocument();
    // The map stays empty and unmarked, so an unreadable file is left as it is until a setting
    // changes and Save is called.
    if (!document || !document.Root().IsObject()) {
        Log::Warning("The settings can't be read and start afresh. " + error);
        return;
    }
    const JsonValue root = document.Root();
    for (size_t i = 0; i < root.Count(); ++i) {
        const JsonValue value = root.At(i);
        // Entries of other kinds are skipped, so the next file written lacks them.
        if (value.IsNumber()) state.values.Set(root.NameAt(i), value.AsInt());
        if (value.IsText()) state.values.Set(root.NameAt(i), std::string(value.AsText()));
    }
}

// Follows the folder for persistent data when a test moves it.
State& Current() {
    State& state = Shared();
    std::string path = Files::Join(Folders::PersistentData(), "preferences.json");
    // Also true after Reload, which empties the path. Unsaved changes for the old folder are
    // dropped. The path is set before reading, so a missing or broken file is tried once and not
    // at every call.
    if (state.path != path) {
        state = {};
        state.path = std::move(path);
        Read(state);
    }
    return state;
}

// Null for an unknown key and also for one that holds the other type: GetInt on a text gives the
// fallback.
template <class T>
const T* Find(std::string_view key) {
    const Value* value = Current().values.Find(key);
    return value ? std::get_if<T>(value) : nullptr;
}

void Set(std::string_view key, Value value) {
    State& state = Current();
    const Value* known = state.values.Find(key);
    if (known && *known == value) return;
    state.values.Set(key, std::move(value));
    state.hasChanged = true;
}

}  // namespace

int GetInt(std::string_view key, int otherwise) {
    const int* value = Find<int>(key);
    return value ? *value : otherwise;
}
std::string GetText(std::string_view key, std::string_view otherwise) {
    const std::string* value = Find<std::string>(key);
    return value ? *value : std::string(otherwise);
}
void SetInt(std::string_view key, int value) { Set(key, value); }
void SetText(std::string_view key, std::string_view value) { Set(key, std::string(value)); }

void Delete(std::string_view key) {
    State& state = Current();
    if (state.values.Remove(key)) state.hasChanged = true;
}
void DeleteAll() {
    State& state = Current();
    if (!state.values.IsEmpty()) state.hasChanged = true;
    state.values.Clear();
}

bool Save() {
    State& state = Current();
    if (!state.hasChanged) return true;

    JsonWriter writer;
    writer.BeginObject();
    for (const auto& [key, value] : state.values) {
        writer.Key(key);
        std::visit([&](const auto& content) { writer.Value(content); }, value);
    }
    writer.EndObject();

    std::string error;
    if (!Files::Replace(state.path, writer.Text(), &error)) {
        Log::Warning("The settings can't be saved. " + error);
        // The mark stays set, so the next Save tries again.
        return false;
    }
    state.hasChanged = false;
    return true;
}

void Reload() { Shared() = {}; }

}  // namespace Preferences
