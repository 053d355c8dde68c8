// The store as a test wants it: it answers late, twice or never, refuses, throws, loses what it was given, and its
// players switch. It answers on a thread of its own.
#pragma once

#include <map>
#include <set>
#include <vector>

#include "Platform/StandInStore.h"

class ScriptedStore : public StandInStore {
public:
    enum class Call {
        SetListener,
        Initialize,
        CheckForUpdate,
        CurrentUser,  // answers at once, or throws
        OpenLogin,
        LoadUserInfo,
        ListArchives,
        ReadArchive,
        SaveArchive
    };
    struct Way {
        double after = 0.0;      // seconds until the store does it
        double toldAfter = 0.0;  // seconds from then on until it answers
        int answers = 1;
        bool isLost = false;  // nothing is done, and no answer comes
        bool refuses = false;
        bool throws = false;
    };

    ScriptedStore(std::string folder, std::string user) : StandInStore(std::move(folder), std::move(user)) {}

    void Next(Call call, Way way, int times = 1);  // after these it goes well again
    void GoWellAgain(Call call) { _ways[call].clear(); }
    // In the store's own app: the game hears of it or not.
    void SwitchTo(std::string user, bool tells = true);
    void WillSignIn(std::string user) { _nextUser = std::move(user); }
    void Notify(int code, std::string message = "");

    bool isDeaf = false;               // does nothing and never answers
    bool isElsewhere = true;           // false: its archives lie beside the save
    std::set<std::string> minors;      // who may not play: told when their information is asked for
    double spacing = 0.0;              // archive requests that come faster are refused
    std::vector<double> archiveCalls;  // when they came, in real time
    std::map<Call, int> calls;
    std::string Archive(int id = 1) const;  // of the player who is signed in
    void SetArchive(const std::string& content, int id = 1) const;

    void SetListener(Listener listener) override;
    void Initialize(const std::string& gameId, bool isLandscape, OnStoreAnswer answer) override;
    void CheckForUpdate(const std::string& gameId, bool isLandscape, OnStoreAnswer answer) override;
    std::string CurrentUser() override;
    void OpenLogin() override;
    void LoadUserInfo(OnStoreAnswer answer) override;
    void ListArchives(OnStoreAnswer answer) override;
    void ReadArchive(int id, OnStoreAnswer answer) override;
    void SaveArchive(StoreArchive archive, OnStoreAnswer answer) override;
    double SecondsBetweenArchiveRequests() const override { return spacing; }
    bool KeepsArchivesElsewhere() const override { return isElsewhere; }

private:
    Way Take(Call call);  // the next way in which it goes
    void Play(Call call, const OnStoreAnswer& answer, const std::function<void(OnStoreAnswer)>& asAlways);

    std::map<Call, std::vector<Way>> _ways;
};
