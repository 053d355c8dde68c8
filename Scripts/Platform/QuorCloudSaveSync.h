// Keeps the save of the signed-in player mirrored in one archive of the store's cloud, so that progress follows them
// from device to device.
//
// An exchange reads the archive, merges what is new in it into the save and has the result written back. There is one
// at the start, one whenever the game returns to the foreground, and one after a failure. Between them the save is only
// written: soon after ordinary changes, at once after critical ones. Nothing is written before the archive was seen, and
// nothing is merged during a run or while a dialog is open.
#pragma once

#include <string>

#include "Engine/Base/Event.h"
#include "Engine/Scene/Component.h"
#include "Engine/Scene/Pending.h"

namespace QuorCloudSaveSync {

// News have changed what the menu shows, so it opens anew. Whoever is in the middle of something may come back to it.
inline Event<> MenuReopens;

void BindRunner(Component& runner);  // on which all of this runs, as long as the program does
void UnbindRunner(Component& runner);

// Opens the signed-in player's save, makes the first exchange and hands out what every player starts with. Always ends:
// without the cloud the game goes on with what this device has.
Routine SyncOnStartupAsync();

void RequestFlushNow();   // what has changed is written soon
void FlushBeforeSleep();  // or inside this call, because no frame may follow
void OnReturnToForeground();

// Erases everything, here and in the cloud, once what is under way has ended.
struct ResetResult {
    bool IsErased = false;    // on this device
    bool IsUploaded = false;  // if not, the cloud follows as soon as it can
    std::string Message;
};
Pending<ResetResult> ResetProgressIncludingCloudAsync();

}  // namespace QuorCloudSaveSync
