// Merges the save of this device with the cloud's archive. These functions only compute the result; JsonFileDataService
// reads the saves and writes it.
#pragma once

#include <string>

#include "Data/PlayerProgress.h"

struct SaveDto;

namespace SaveMerge {

enum class Outcome {
    ResetHere,       // progress was reset here after the archive was written: the archive is ignored
    ResetElsewhere,  // progress was reset on another device: of this save only what was earned since then is kept
    CloudAlone,      // this device has no save of this account: the archive is taken as it is
    CloudWon,        // both are united; the archive is newer, and its values stay where they can't be
    LocalWon,        // both are united; this device's save is newer
};
Outcome Decide(const SaveDto* local, const SaveDto& cloud, const std::string& account);

struct Merged {
    PlayerProgress Progress;
    int Revision = 0;
};
// Not for ResetHere, which changes nothing.
Merged Merge(Outcome outcome, const SaveDto* local, const SaveDto& cloud);

// Adds what the other save has and this one lacks; of two counts the larger one stays.
void Unite(PlayerProgress other, PlayerProgress& progress);

}  // namespace SaveMerge
