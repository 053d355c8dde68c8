// Runs the real game on several devices, each with its own data folder, and one store that they share.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "Engine/Base/Dates.h"
#include "Engine/Scene/Scenes.h"
#include "Game.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Tests/Scripts/Data/SaveFolder.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/ScriptedStore.h"

class StoreTest : public SaveFolder {
protected:
    using Call = ScriptedStore::Call;

    void SetUp() override {
        SaveFolder::SetUp();
        _base = Folders::PersistentData();
        BeginWorld("one");
    }
    void TearDown() override {
        TurnOff();
        Folders::SetPersistentData(_base);
        SaveFolder::TearDown();
    }

    // Starts anew, with an empty store and no devices.
    void BeginWorld(const std::string& name) {
        TurnOff();
        _home = Files::Join(_base, name);
        _store = std::make_shared<ScriptedStore>(Files::Join(_home, "cloud"), "ann");
    }

    // Uses the data folder of this device, with the books installed.
    void PickUp(const std::string& device) {
        TurnOff();
        Folders::SetPersistentData(Files::Join(_home, device));
        PutBook(1, {"cat", "dog", "egg", "fox", "hen", "jam", "key", "pig"});
        Files::Write(PathOf("dict/.dict_pack_version"), DictRuntimeBootstrap::PackVersion());
    }
    void TurnOn(bool hasConsented = true) {
        _game = std::make_unique<GameDriver>(GameDriver::Options{.onStart =
                                                                     [store = _store] {
                                                                         StorePlatform::Use(store);
                                                                         Game::Options().onStart();
                                                                     },
                                                                 .hasConsented = hasConsented,
                                                                 .isNewPlayer = true});
    }
    void TurnOff() { _game = nullptr; }
    // Ends the game without its last upload, as when the system kills it.
    void Kill() {
        _store->isDeaf = true;
        TurnOff();
        _store->isDeaf = false;
    }
    void Play(const std::string& device) {
        PickUp(device);
        TurnOn();
        ASSERT_TRUE(Wait(IsInMenu));
    }

    // In steps of a tenth of a second, so that minutes of the game take little time.
    bool Wait(const std::function<bool()>& done, double longest = 60.0) {
        for (double passed = 0.0; passed < longest && !done(); passed += 0.1) _game->Step(0.1);
        // Work on other threads needs real time.
        const Stopwatch watch;
        while (!done() && watch.Seconds() < 10.0) _game->Step(0.0001);
        return done();
    }
    void Wait(double seconds) {
        for (double passed = 0.0; passed < seconds; passed += 0.1) _game->Step(0.1);
    }

    static bool IsInMenu() { return Scenes::ActiveName() == "MainMenu" && !GameBootLoadingScreen::IsActive(); }
    static JsonFileDataService& Save() { return dynamic_cast<JsonFileDataService&>(*DataServiceLocator::Data()); }
    static PlayerData& Player() { return Save().GetOrCreatePlayerData(); }
    static void SetDiamonds(int diamonds) {
        Player().Diamond = diamonds;
        Save().UpdatePlayerData(Player());
    }

    std::shared_ptr<ScriptedStore> _store;
    std::unique_ptr<GameDriver> _game;

private:
    std::string _base, _home;
};
