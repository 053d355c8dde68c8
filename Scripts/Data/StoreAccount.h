// The signed-in account and whether it had a save in the cloud. The account service and the cloud sync in Platform/
// write these values, so that the saves and lessons needn't include anything from there.
#pragma once

#include <string>

struct StoreAccount {
    // The account's id when the game runs without a store.
    static constexpr const char* LocalPlayer = "local_player";

    inline static std::string OpenId;  // empty while nobody is signed in
};

struct CloudSavePresence {
    inline static bool IsKnown = false;             // the cloud's archive was read, or there certainly is none
    inline static bool HadExistingArchive = false;  // the save held progress at the start: this isn't a new player
    // Why the archive couldn't be merged although it was read.
    enum class Refusal { None, HoldsNoSave, LaterVersion };
    inline static Refusal Refused = Refusal::None;
};
