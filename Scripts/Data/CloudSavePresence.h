// Whether the account already had a cloud archive when the game started: the cloud sync finds out, the tutorial tells
// a returning player by it.
#pragma once

struct CloudSavePresence {
    inline static bool HadExistingArchive = false;
};
