// The one archive in the store's cloud that holds the player's save. Reads and writes it no faster than the store
// allows, and packs beside the frames. When that happens, and what becomes of the content, is the cloud sync's business.
#pragma once

#include <string>

#include "Engine/Scene/Routine.h"
#include "Platform/IStorePlatform.h"

namespace CloudArchive {

struct Content {
    enum class Finding {
        Unlisted,    // the store didn't say what there is
        Unreadable,  // there is something, but nobody knows what
        Absent,
        Empty,
        Save,
    };
    Finding finding = Finding::Unlisted;
    Bytes save;               // JSON
    int packedBytes = 0;      // as it lay there
    std::string fingerprint;  // tells this state of the archive from all others
};
// Ends early when another player signs in.
Routine CoRead(std::string openId, Pending<Content> content);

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
