// What a release is registered as with the store, and where the game's own web service is. All of it lies in
// Resources/Platform/.
#pragma once

#include <string>
#include <vector>

struct QuorSettings {
    std::string gameId;  // from the store's developer console
    // The game's page in the store's app and on the web. They carry the page's id, which isn't the game's.
    std::string detailZuLink = "quor://openTopic?type=gamedetail&gameId=731846";
    std::string detailH5Link = "https://www.quor.example/a/731846.htm";
    std::string cloudArchiveTitle = "主存档";
    int cloudArchiveId = 1;

    static QuorSettings& Instance();
};

// The settings as they are used: trimmed, and never without a page to open.
namespace QuorConfig {

std::string GameId();
inline bool IsGameIdConfigured() { return !GameId().empty(); }
std::string DetailZuLink();
std::string DetailH5Link();
inline const std::string& CloudArchiveTitle() { return QuorSettings::Instance().cloudArchiveTitle; }
inline int CloudArchiveId() { return QuorSettings::Instance().cloudArchiveId; }

}  // namespace QuorConfig

struct BuildSettings {
    std::string webServiceBaseAddress;
    std::vector<std::string> sharedGiftCodes;  // lower case; they work without the web service

    static BuildSettings& Instance();
};
