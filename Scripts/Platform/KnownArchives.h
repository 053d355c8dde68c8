// The states of an account's archive in the cloud that hold nothing new for this device: its save wrote them or has
// merged them. To merge one again would bring back what was spent since. The list is kept with the device's settings,
// each state with the revision that the save had then.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

class KnownArchives {
public:
    KnownArchives() = default;
    KnownArchives(std::string_view openId, int saveRevision);

    // The save's revision when it had the same content; none for an archive that has to be merged.
    std::optional<int> RevisionOf(const std::string& fingerprint) const;
    void Add(const std::string& fingerprint, int saveRevision);
    // The cloud holds this state now. It is never dropped from the list, which is limited.
    void MarkCurrent(const std::string& fingerprint);

private:
    struct State {
        std::string Fingerprint;
        int SaveRevision = 0;
    };
    void Save() const;

    std::string _key;
    std::vector<State> _states;  // the current one first, then as they came
};
