// The game's door to the store platform's accounts. So far it only knows who is signed in.
#pragma once

#include <string>

class QuorPlatformService {
public:
    static const std::string& OpenId() { return s_userId; }    // empty while nobody is signed in
    static bool IsLoggedIn() { return !s_userId.empty(); }

private:
    inline static std::string s_userId;
};
