// What the store platform knows about the player's account. Its account service and the cloud sync write it here, so
// that saves and lessons needn't know the platform. Neither exists yet: nobody is signed in.
#pragma once

#include <string>

struct StoreAccount {
    inline static std::string OpenId;  // empty while nobody is signed in
};

struct CloudSavePresence {
    inline static bool HadExistingArchive = false;  // when the game started: tells a returning player from a new one
};
