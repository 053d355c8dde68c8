/*
 * Puts a script between the game and StandInStore. A request that is to be answered goes through
 * Play, which takes the next Way queued for its call and loses, refuses, throws, delays or passes
 * it on. One delay can come before the store acts and another before it answers; a Messenger in
 * the scene keeps both, so they end only while frames run. Answers and notices come on a thread of
 * their own, which is waited for.
 */
#include "Tests/Support/ScriptedStore.h"

#include <stdexcept>
#include <thread>

#include "Engine/Base/Files.h"
#include "Engine/Scene/SceneNode.h"

namespace {

// Brings answers when their time has come, as long as the game runs.
class Messenger : public Component {
public:
    void Add(double seconds, std::function<void()> action) {
        _letters.push_back({Clock::RealNow() + seconds, std::move(action)});
    }
    // The list is emptied before the loop because an action may call Later and add to it. What is
    // added waits for the next frame at least, and letters not yet due go back.
    void OnFrame() override {
        const std::vector<Letter> letters = std::exchange(_letters, {});
        for (const Letter& letter : letters) {
            if (letter.due > Clock::RealNow()) _letters.push_back(letter);
            else letter.action();
        }
    }

private:
    struct Letter {
        double due;
        std::function<void()> action;
    };
    std::vector<Letter> _letters;
};

void Later(double seconds, std::function<void()> action) {
    auto* messenger = Scene::Find<Messenger>();
    if (!messenger) {
        SceneNode& node = SceneNode::Create("Messenger");
        node.KeepAcrossScenes();
        messenger = &node.Add<Messenger>();
    }
    messenger->Add(seconds, std::move(action));
}

// Joined at once: the caller stands still until the action is done, so actions may hold references
// to its locals.
void OnAnotherThread(const std::function<void()>& action) { std::thread(action).join(); }

}  // namespace

void ScriptedStore::Next(Call call, Way way, int times) { _ways[call].insert(_ways[call].end(), times, way); }

// Counts the call even when no way is queued; the default Way then gives one answer without delay.
ScriptedStore::Way ScriptedStore::Take(Call call) {
    ++calls[call];
    auto& ways = _ways[call];
    if (ways.empty()) return {};
    const Way way = ways.front();
    ways.erase(ways.begin());
    return way;
}

void ScriptedStore::Play(Call call, const OnStoreAnswer& answer, const std::function<void(OnStoreAnswer)>& asAlways) {
    // Before Take, so a deaf store neither counts the call nor uses up a way.
    if (isDeaf) return;
    Way way = Take(call);
    // Relies on the order of Call: the three archive requests stand last.
    if (call >= Call::ListArchives) {
        const double now = Clock::RealNow();
        // Refused requests are recorded too: with spacing 1.0 and calls at 10.0, 10.6 and 11.2,
        // the second and the third are refused.
        if (!archiveCalls.empty() && archiveCalls.back() <= now && now - archiveCalls.back() < spacing)
            way.refuses = true;
        archiveCalls.push_back(now);
    }
    if (way.throws) throw std::runtime_error("no such library");
    if (way.isLost) return;

    // Holds copies, for it may run long after Play has returned. With answers at 2 the game is
    // told twice, with 0 the work is done in silence.
    const auto deliver = [answer, way](const StoreAnswer& given) {
        const auto tell = [answer, way, given] {
            for (int i = 0; i < way.answers; ++i) OnAnotherThread([&] { answer(given); });
        };
        if (way.toldAfter > 0.0) Later(way.toldAfter, tell);
        else tell();
    };
    const auto act = [way, deliver, asAlways] {
        if (way.refuses) deliver({.Code = 7, .Message = "refused"});
        else asAlways(deliver);
    };
    if (way.after > 0.0) Later(way.after, act);
    else act();
}

void ScriptedStore::SwitchTo(std::string user, bool tells) {
    // The next user changes as well, so a later OpenLogin stays with this player unless WillSignIn
    // names another.
    _user = _nextUser = std::move(user);
    if (tells) OnAnotherThread(_listener.UserChanged);
}

void ScriptedStore::Notify(int code, std::string message) {
    OnAnotherThread([&] { _listener.AntiAddictionNotice(code, message); });
}

std::string ScriptedStore::Archive(int id) const { return Files::ReadBytes(PathOf(id)).value_or(""); }
void ScriptedStore::SetArchive(const std::string& content, int id) const { Files::Write(PathOf(id), content); }

void ScriptedStore::SetListener(Listener listener) {
    Play(
        Call::SetListener, [](const StoreAnswer&) {},
        [=, this](const OnStoreAnswer&) { StandInStore::SetListener(listener); });
}
void ScriptedStore::Initialize(const std::string& gameId, bool isLandscape, OnStoreAnswer answer) {
    Play(Call::Initialize, answer,
         [=, this](OnStoreAnswer done) { StandInStore::Initialize(gameId, isLandscape, done); });
}
void ScriptedStore::CheckForUpdate(const std::string& gameId, bool isLandscape, OnStoreAnswer answer) {
    Play(Call::CheckForUpdate, answer,
         [=, this](OnStoreAnswer done) { StandInStore::CheckForUpdate(gameId, isLandscape, done); });
}
std::string ScriptedStore::CurrentUser() {
    if (Take(Call::CurrentUser).throws) throw std::runtime_error("no such library");
    return _user;
}
void ScriptedStore::OpenLogin() {
    const auto tell = [this](const StoreAnswer& answer) {
        if (answer.Ok) _listener.UserChanged();
        else _listener.LoginFailed(answer.Code, answer.Message);
    };
    Play(Call::OpenLogin, tell, [this](const OnStoreAnswer& done) {
        // Set within the action, so a refused or lost login leaves the user as before.
        _user = _nextUser;
        done({.Ok = true});
    });
}
void ScriptedStore::LoadUserInfo(OnStoreAnswer answer) {
    Play(Call::LoadUserInfo, answer, [this](OnStoreAnswer done) {
        // The notice is through before StandInStore is even asked, so the game hears of it ahead
        // of the answer.
        if (minors.contains(_user)) Notify(2003);
        StandInStore::LoadUserInfo(done);
    });
}
void ScriptedStore::ListArchives(OnStoreAnswer answer) {
    Play(Call::ListArchives, answer, [this](OnStoreAnswer done) { StandInStore::ListArchives(done); });
}
void ScriptedStore::ReadArchive(int id, OnStoreAnswer answer) {
    Play(Call::ReadArchive, answer, [this, id](OnStoreAnswer done) { StandInStore::ReadArchive(id, done); });
}
void ScriptedStore::SaveArchive(StoreArchive archive, OnStoreAnswer answer) {
    Play(Call::SaveArchive, answer, [this, archive](OnStoreAnswer done) { StandInStore::SaveArchive(archive, done); });
}
