// The one archive in the store's cloud that holds the player's save. Reads and writes it no faster than the store
// allows, and packs on another thread. QuorCloudSaveSync decides when, and merges the content.
#pragma once

#include <string>

#include "Engine/Scene/Routine.h"
#include "Platform/IStorePlatform.h"

namespace CloudArchive {

struct Content {
    enum class Finding {
        Unlisted,  // the list of archives couldn't be read
        Unread,    // it is listed, but couldn't be read
        Garbled,   // it was read, but holds no save
        Absent,
        Empty,
        Save,
    };
    Finding finding = Finding::Unlisted;
    Bytes save;               // JSON
    int packedBytes = 0;      // its size in the cloud
    std::string fingerprint;  // a hash of the content: differs whenever the archive has changed
    StoreArchive original;
    int idToSetAside = 0;  // a free archive id for a copy; 0 when there is none
};
// Requests the list of archives, with which every read begins. The store takes the request for the content only some
// seconds later: called as soon as the player is signed in, this lets the next CoRead end that much earlier.
void ListAhead(const std::string& openId);
void ForgetList();  // after sleep, which the game's clock doesn't count: the list may be hours old
// Ends early when another player signs in.
Routine CoRead(std::string openId, Pending<Content> content);
// Copies an archive that holds no save to `idToSetAside`, so that it isn't lost when the save is written in its place.
Pending<StoreAnswer> SetAside(const Content& archive);

// A state of the save, ready to be written.
struct Packed {
    int saveRevision = 0;
    bool isSparse = false;  // no more than a new player has
    std::string text;
    int gzipBytes = 0;
    std::string fingerprint;
};
Packed Pack(int saveRevision, const std::string& saveJson);
Pending<Packed> PackAside(int saveRevision, std::string saveJson);

Routine CoWaitForTurn();  // until the store takes the next request
Pending<StoreAnswer> Write(const Packed& packed);

}  // namespace CloudArchive
