// Keeps the save of the signed-in player mirrored in one archive of the store's cloud, so that progress follows them
// from device to device.
//
// An exchange reads the archive, merges what is new in it into the save and has the result written back. There is one
// at the start, one whenever the game returns to the foreground, and one after a failure. Between them the save is only
// written: soon after ordinary changes, at once after critical ones. Nothing is written before the archive was seen,
// and nothing is merged during a run or while a dialog is open.
#pragma once

#include <string>

#include "Engine/Base/Event.h"
#include "Engine/Scene/Component.h"
#include "Engine/Scene/Pending.h"

namespace QuorCloudSaveSync {

// Raised before the menu opens again because the cloud has changed the save. Screens keep what the player has chosen.
inline Event<> MenuReopens;

void BindRunner(Component& runner);  // the component that runs all routines of the sync
void UnbindRunner(Component& runner);

// Opens the signed-in player's save, makes the first exchange and hands out what every player starts with. Always ends:
// without the cloud the game goes on with what this device has.
Routine SyncOnStartupAsync();

void RequestFlushNow();   // writes changes without the usual delay
void FlushBeforeSleep();  // writes them within this call: no frame may follow
void OnReturnToForeground();

// Erases everything, here and in the cloud, after a running exchange or write has ended.
struct ResetResult {
    bool IsErased = false;    // on this device
    bool IsUploaded = false;  // if not, the cloud follows as soon as it can
    std::string Message;
};
Pending<ResetResult> ResetProgressIncludingCloudAsync();

}  // namespace QuorCloudSaveSync
