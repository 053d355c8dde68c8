// Two saves of one player become one: that of this device and the cloud's archive of it. What becomes of them is decided
// here and touches nothing; JsonFileDataService reads the one and writes the outcome.
#pragma once

#include <string>

#include "Data/PlayerProgress.h"

struct SaveDto;

namespace SaveMerge {

enum class Outcome {
    ResetHere,       // the player erased everything here after the archive was written: nothing of it counts
    ResetElsewhere,  // and the other way round: of this save counts what was earned since
    CloudAlone,      // there is no save of this account here
    CloudWon,        // both count; the newer one has the last word where they can't be united
    LocalWon,
};
Outcome Decide(const SaveDto* local, const SaveDto& cloud, const std::string& account);

struct Merged {
    PlayerProgress Progress;
    int Revision = 0;
};
// For every outcome but ResetHere.
Merged Merge(Outcome outcome, const SaveDto* local, const SaveDto& cloud);

// Adds what another save of the same account has more of.
void Unite(PlayerProgress other, PlayerProgress& progress);

}  // namespace SaveMerge
