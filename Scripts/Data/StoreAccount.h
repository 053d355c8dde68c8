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
    inline static bool IsKnown = false;             // the account's archive was read, or there is none
    inline static bool HadExistingArchive = false;  // a returning player: there is progress in the save
};
