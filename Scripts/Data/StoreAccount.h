// What the store platform knows about the player. Its account service and the cloud sync write it here, so that saves
// and lessons needn't know the platform.
#pragma once

#include <string>

struct StoreAccount {
    // Who plays where the game runs without a store.
    static constexpr const char* LocalPlayer = "local_player";

    inline static std::string OpenId;  // empty while nobody is signed in
};

struct CloudSavePresence {
    inline static bool HadExistingArchive = false;  // when the game started: tells a returning player from a new one
};
