// Takes the store's place when there is none: a single player who is always signed in, may always play, and whose
// archives lie in a folder beside the saves.
#pragma once

#include "Platform/IStorePlatform.h"

class StandInStore : public IStorePlatform {
public:
    StandInStore();  // archives lie with the game's data
    StandInStore(std::string folder, std::string user);

    void SetListener(Listener listener) override { _listener = std::move(listener); }
    void Initialize(const std::string& gameId, bool isLandscape, OnStoreAnswer answer) override;
    void CheckForUpdate(const std::string& gameId, bool isLandscape, OnStoreAnswer answer) override;

    std::string CurrentUser() override { return _user; }
    void OpenLogin() override;
    void LoadUserInfo(OnStoreAnswer answer) override;
    void Logout() override { _user.clear(); }

    void ListArchives(OnStoreAnswer answer) override;
    void ReadArchive(int id, OnStoreAnswer answer) override;
    void SaveArchive(StoreArchive archive, OnStoreAnswer answer) override;
    double SecondsBetweenArchiveRequests() const override { return 0.0; }
    bool KeepsArchivesElsewhere() const override { return false; }

    void OpenGamePage(const std::string& appLink, const std::string& webPage) override;

protected:
    std::string PathOf(int archiveId) const;

    Listener _listener;
    std::string _folder;
    std::string _user;      // signed in now
    std::string _nextUser;  // who signs in when the login opens
};
