// The store in whose name players sign in, whose age rules hold, and whose cloud keeps a copy of their progress.
// Whoever brings the game to a store writes one class of this kind and gives it to StorePlatform::Use before the game
// starts; until then a stand-in plays the store.
//
// The game asks on its main thread. The store answers on any thread and whenever it likes: the game bears answers that
// come late, twice or never, and calls that throw.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "Engine/Base/Text.h"
#include "Engine/Scene/Pending.h"

// One archive in a player's cloud. The content is a text; what only has bytes is understood as well.
struct StoreArchive {
    int Id = 0;
    std::string Title;
    std::string Content;
    Bytes ContentBytes;
};

struct StoreAnswer {
    bool Ok = false;
    int Code = 0;  // with the message: why not
    std::string Message;
    std::vector<StoreArchive> Archives;  // as far as the question was about them
};
using OnStoreAnswer = std::function<void(StoreAnswer)>;

class IStorePlatform {
public:
    virtual ~IStorePlatform() = default;

    // What the store says without being asked.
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
    // Whether they outlive this device: players are told so.
    virtual bool KeepsArchivesElsewhere() const { return true; }

    // The game's page in the store's app, or the web page where that isn't installed.
    virtual void OpenGamePage(const std::string& appLink, const std::string& webPage) = 0;
};

namespace StorePlatform {

IStorePlatform& Current();
void Use(std::shared_ptr<IStorePlatform> store);

// Puts a question to the store. The first answer counts, and a call that throws is answered by its reason. A refusal is
// logged under the question's name.
Pending<StoreAnswer> Ask(const std::string& name, const std::function<void(IStorePlatform&, OnStoreAnswer)>& question);
inline bool WentWell(const Pending<StoreAnswer>& answer) { return answer.IsDone() && answer.Result().Ok; }

}  // namespace StorePlatform
