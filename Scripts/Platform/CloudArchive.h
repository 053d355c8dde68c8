// The one archive in the store's cloud that holds the player's save. Reads and writes it no faster than the store
// allows, and packs beside the frames. When that happens, and what becomes of the content, is the cloud sync's business.
#pragma once

#include <string>

#include "Engine/Scene/Routine.h"
#include "Platform/IStorePlatform.h"

namespace CloudArchive {

struct Content {
    enum class Finding {
        Unlisted,  // the store didn't say what there is
        Unread,    // there is something, but it wasn't handed out
        Garbled,   // it was, and it is no save
        Absent,
        Empty,
        Save,
    };
    Finding finding = Finding::Unlisted;
    Bytes save;               // JSON
    int packedBytes = 0;      // as it lay there
    std::string fingerprint;  // tells this state of the archive from all others
    StoreArchive original;
    int idToSetAside = 0;  // a free place for it; 0 when there is none
};
// The list of archives, which every read begins with. The content has to wait for its turn after it: who asks for the
// list as soon as the player is known gets the content earlier.
void ListAhead(const std::string& openId);
void ForgetList();  // hours may have passed since, and no clock of the game has counted them
// Ends early when another player signs in.
Routine CoRead(std::string openId, Pending<Content> content);
// Copies an archive that nobody understands to a place of its own, from where it can still be rescued.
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
