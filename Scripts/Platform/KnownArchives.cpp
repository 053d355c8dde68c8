/*
 * Keeps a short list of archive fingerprints with save revisions, stored as one text in the
 * preferences under the account's key. The constructor reads the list, drops what doesn't fit the
 * save and writes the rest back; later changes are written at once. The order carries meaning:
 * MarkCurrent moves a state to the front, and Add appends.
 */
#include "Platform/KnownArchives.h"

#include <fmt/format.h>

#include <algorithm>

#include "Data/Saves/JsonFileDataService.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Preferences.h"
#include "Engine/Base/Text.h"

namespace {

constexpr size_t Most = 40;

}  // namespace

KnownArchives::KnownArchives(std::string_view openId, int saveRevision)
    : _key("vk_cloud_known_v1_" + JsonFileDataService::SanitizeOpenIdForFile(openId)) {
    // With "a1:7 b2:9 " and a save at revision 8, only a1 is kept. Fingerprints must contain
    // neither a space nor a colon.
    for (const std::string& state : Text::SplitClean(Preferences::GetText(_key), " ")) {
        const auto parts = Text::Split(state, ":");
        const auto revision = parts.size() == 2 ? Numbers::ParseInt(parts[1]) : std::nullopt;
        // A state with a higher revision was known to a save that was lost since: this one has to merge it again.
        if (revision && *revision <= saveRevision) _states.push_back({parts[0], *revision});
    }
    Save();
}

std::optional<int> KnownArchives::RevisionOf(const std::string& fingerprint) const {
    const auto found = std::ranges::find(_states, fingerprint, &State::Fingerprint);
    return found == _states.end() ? std::nullopt : std::optional(found->SaveRevision);
}

void KnownArchives::Add(const std::string& fingerprint, int saveRevision) {
    // Removed first, so that a fingerprint is listed once, with its latest revision.
    std::erase_if(_states, [&](const State& state) { return state.Fingerprint == fingerprint; });
    _states.push_back({fingerprint, saveRevision});
    // The front is spared, so the second entry goes when there are 41.
    if (_states.size() > Most) _states.erase(_states.begin() + 1);
    Save();
}

void KnownArchives::MarkCurrent(const std::string& fingerprint) {
    const auto found = std::ranges::find(_states, fingerprint, &State::Fingerprint);
    if (found == _states.end()) return;
    // Moves one state and keeps the order of the others: A B C D with C found becomes C A B D.
    std::rotate(_states.begin(), found, found + 1);
    Save();
}

void KnownArchives::Save() const {
    std::string text;
    for (const State& state : _states) text += fmt::format("{}:{} ", state.Fingerprint, state.SaveRevision);
    Preferences::SetText(_key, text);
    Preferences::Save();
}
