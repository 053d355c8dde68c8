// The store: players sign in there, its age rules apply, and its cloud keeps a copy of their progress. A release for a
// store implements this class and passes it to StorePlatform::Use before the game starts; until then there is
// StandInStore.
//
// The game calls it on the main thread. The store may answer on any thread, and the game copes with answers that come
// late, twice or never, and with calls that throw.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Base/Text.h"
#include "Engine/Scene/Pending.h"

// One archive in a player's cloud. The game writes Content; archives that only have ContentBytes are read as well.
struct StoreArchive {
    int Id = 0;
    std::string Title;
    std::string Content;
    Bytes ContentBytes;
};

struct StoreAnswer {
    bool Ok = false;
    int Code = 0;  // with Message: why it failed
    std::string Message;
    std::vector<StoreArchive> Archives;  // of ListArchives and ReadArchive
};
using OnStoreAnswer = std::function<void(StoreAnswer)>;

class IStorePlatform {
public:
    virtual ~IStorePlatform() = default;

    // Events that the store reports by itself.
    struct Listener {
        std::function<void()> UserChanged;  // somebody signed in or switched: CurrentUser tells who it is
        std::function<void(int code, std::string message)> LoginFailed;
        std::function<void(int code, std::string message)> AntiAddictionNotice;
    };
    virtual void SetListener(Listener listener) = 0;

    virtual void Initialize(const std::string& gameId, bool isLandscape, OnStoreAnswer answer) = 0;
    // Shows the store's own screens when the game has to be updated first.
    virtual void CheckForUpdate(const std::string& gameId, bool isLandscape, OnStoreAnswer answer) = 0;

    virtual std::string CurrentUser() = 0;  // the player's open id; empty while nobody is signed in
    virtual void OpenLogin() = 0;           // the listener hears how it ends
    virtual void LoadUserInfo(OnStoreAnswer answer) = 0;
    virtual void Logout() = 0;

    virtual void ListArchives(OnStoreAnswer answer) = 0;
    virtual void ReadArchive(int id, OnStoreAnswer answer) = 0;
    virtual void SaveArchive(StoreArchive archive, OnStoreAnswer answer) = 0;  // replaces the one with its id
    // Archive requests that follow one another faster are refused.
    virtual double SecondsBetweenArchiveRequests() const { return 3.1; }
    // False when archives lie on this device: then players aren't told of a cloud.
    virtual bool KeepsArchivesElsewhere() const { return true; }

    // The game's page in the store's app, or the web page where that isn't installed.
    virtual void OpenGamePage(const std::string& appLink, const std::string& webPage) = 0;
};

namespace StorePlatform {

IStorePlatform& Current();
void Use(std::shared_ptr<IStorePlatform> store);

// Calls the store. The first answer counts; a call that throws is a failure with the exception's text. Failures are
// logged under the name.
Pending<StoreAnswer> Ask(const std::string& name, const std::function<void(IStorePlatform&, OnStoreAnswer)>& question);
inline bool WentWell(const Pending<StoreAnswer>& answer) { return answer.IsDone() && answer.Result().Ok; }

}  // namespace StorePlatform
