#include "Tests/Support/DailyPlayer.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <thread>
#include <vector>

#include "Data/Words/DictRuntimeBootstrap.h"
#include "Engine/Base/Dates.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/UiRect.h"
#include "Platform/PrivacyConsentStore.h"

namespace {

constexpr double Glance = 0.3;  // seconds between two looks at the screen
constexpr int PotionsToBuy = 4;
constexpr double LongestWait = 60.0;  // for something to press: a battle is being made
constexpr float GoesOn = 0.3f;        // how often it doesn't leave the settlement for the menu
constexpr double Exploration = 20.0;  // seconds after a victory
constexpr int FamiliarMoves = 150;    // until it presses other things as well, as people do who find no way on
constexpr int MostMoves = 600;
constexpr const char* HealedClock = "orphan timeScale";  // logged when the clock stood still though nothing paused it

// Buttons that lead on towards a run; those of windows that lie over others come first.
constexpr std::array WayOn = {"同意并继续", "Confirm",  "BlackBed", "知道了",     "Close",     "Btn_关闭",
                              "取消",       "放弃挑战", "下次再说", "BackButton", "DepartBtn", "Tut_ReadyConfirm"};

}  // namespace

bool DailyPlayer::PlayRun() {
    _trouble.clear();
    _hasPacked = _hasSpent = false;
    bool hasPlayed = false;
    double waited = 0.0;
    for (int moves = 0; waited < LongestWait && moves < MostMoves; ++moves) {
        const bool isBack = hasPlayed && Scenes::ActiveName() == "MainMenu";
        if (isBack) {
            Audit("after the run");
            _lastRun.memory = RunReport::MemoryNow();
            _lastRun.objects = RunReport::ObjectsNow();
        } else if (Scenes::ActiveName() == "Battle" && !GameDriver::FindElement("BattleLoadScreen") &&
                   Scene::FindByTag("Player") && !GameDriver::FindElement("SettlementPanel")) {
            PlayBattle();
            hasPlayed = true;
        }
        // Leaves everything as it is, for a screenshot.
        if (HasTrouble()) return false;
        if (isBack) return true;
        const bool isLost = waited > 0.3 * LongestWait || moves > FamiliarMoves;
        const bool hasPressed = isLost && Random::Range(0, 3) == 0 ? PressAnything() : PressWhatIsNext();
        waited = hasPressed ? 0.0 : waited + Glance;
        WaitForBooks();
        _game.Run(Glance);
    }
    _trouble = fmt::format("{} in “{}”", waited < LongestWait ? "no way on" : "nothing to press", Scenes::ActiveName());
    return false;
}

// Other threads unpack them at the first start. The clocks stand still meanwhile, so that the same seed gives the same run
// on every machine.
void DailyPlayer::WaitForBooks() {
    if (!PrivacyConsentStore::HasDeviceSdkConsent()) return;  // nothing begins before
    for (const Stopwatch time; !DictRuntimeBootstrap::IsReady() && time.Seconds() < LongestWait;) {
        _game.Step(0.0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

// A random press may buy something, which the ledger can't know.
bool DailyPlayer::PressAnything() {
    _ledger.Close();
    return _searching.PressSomething();
}

void DailyPlayer::PlayBattle() {
    if (_ledger.IsOpen()) {
        _ledger.NoteDeparture();
        Audit("at the departure");
    } else {
        _ledger.Open();
    }
    Pilot pilot(_game, _habits.talents);
    if (_trouble.empty()) pilot.Play(_habits.longestRun);
    _lastRun = pilot.Report();
    if (_trouble.empty()) _trouble = pilot.GetDiary().trouble;
    if (!_trouble.empty()) return;
    if (!pilot.GetDiary().victory) LeaveBattle();
    WaitForSettlement();
    if (_lastRun.victory && Random::Chance(GoesOn) && Press("ContinueButton")) {
        Pilot explorer(_game, _habits.talents);
        explorer.Play(Exploration);
        _trouble = explorer.GetDiary().trouble;
        if (!_trouble.empty()) return;
        LeaveBattle();
        WaitForSettlement();
    }
    _ledger.NoteSettlement();
    if (!_lastRun.victory && Random::Chance(GoesOn)) Press("ContinueButton");  // begins anew at once
}

void DailyPlayer::LeaveBattle() {
    if (Press("QuitBattleBtn")) Press("QuitButton");
}

void DailyPlayer::WaitForSettlement() {
    _game.RunUntil([] { return GameDriver::FindElement("BackButton") != nullptr; }, 15.0);  // after the hero's fall
}

void DailyPlayer::Audit(const char* moment) {
    const std::string changes = _ledger.Audit();
    if (changes.empty() || !_trouble.empty()) return;
    _trouble = fmt::format("the save differs from what the screens said {}:{}", moment, changes);
}

bool DailyPlayer::HasTrouble() {
    const auto entries = Log::Entries();
    const auto wrong = std::ranges::find_if(entries, [](const Log::Entry& entry) {
        return entry.level == Log::Level::Error || entry.message.find(HealedClock) != std::string::npos;
    });
    if (wrong != entries.end() && _trouble.empty()) _trouble = "logged: " + wrong->message;
    return !_trouble.empty();
}

// Potions for the next run, and better relics.
void DailyPlayer::SpendEarnings() {
    const auto close = [this](const char* window) {
        const SceneNode* node = GameDriver::FindElement(window);
        Press(node ? node->FindDescendant("Close") : nullptr);
    };
    _hasSpent = true;
    if (Press("Menu_钻石商城")) {
        const SceneNode* potion = GameDriver::FindElement("Product_SmallHpPotion");
        for (int i = 0; i < PotionsToBuy && potion && Press(potion->FindDescendant("Buy")); ++i) {
            _ledger.NotePurchase(*potion);
        }
        close("DiamondShopOverlay");
    }
    if (Press("Menu_局外背包")) {
        Press("RelicsTab");
        for (const std::string& name : InReach("Relic_")) {
            const SceneNode* relic = GameDriver::FindElement(name);
            const SceneNode* button = relic ? relic->FindDescendant("UpgradeBtn") : nullptr;
            if (!button || !Learner::CanReach(*button)) continue;
            _ledger.NoteUpgrade(*relic);
            Press(button);
            _game.RunUntil([] { return !GameDriver::FindElement("TierUpSweep"); });  // it takes one after the other
        }
        close("MetaRelicCabinetOverlay");
    }
}

bool DailyPlayer::PressWhatIsNext() {
    if (!_habits.followsLessons && (Press("SkipStoryBtn") || Press("Confirm") || Press("SkipBtn"))) return true;
    if (_learner.FollowTip()) return true;
    if (!_hasSpent && !InReach("Menu_钻石商城").empty()) return SpendEarnings(), true;
    if (GameDriver::FindElement("InfoDialog")) {  // something was wrong with what it has packed
        _hasPacked = false;
        return Press("知道了");
    }
    if (!_hasPacked && GameDriver::FindElement("Tut_RelicList")) return PackForRun();
    for (const char* element : WayOn) {
        if (Press(element)) return true;
    }
    return Press(fmt::format("Tut_VocabEnter_{}", _book).c_str()) || Press("Menu_词库选择");
}

// As many words in sight as fit, unless the last ones are still packed; a skill, and all potions.
bool DailyPlayer::PackForRun() {
    _hasPacked = true;
    const bool isPacked = GameDriver::FindElement("✓") != nullptr;
    for (const std::string& row : isPacked ? std::vector<std::string>{} : InReach("Tut_RelicRow_")) {
        Press(row.c_str());
        if (Press("知道了")) break;  // it doesn't fit
    }
    if (Press("Tut_SkillRow_PhaseDash")) Press("Tut_SkillSlotEmpty_0");
    if (Press("QuickSlot0") && Press("Tut_WarehouseRow_SmallHpPotion")) {
        // Not for ever: they may be in another slot already.
        for (int i = 0; i < PotionsToBuy && Press("AddBtn"); ++i) Press("Tut_WarehouseRow_SmallHpPotion");
    }
    Press("Tut_WarehouseClose");
    return true;
}

std::vector<std::string> DailyPlayer::InReach(std::string_view prefix) {
    std::vector<std::string> names;
    for (const UiRect* rect : Scene::FindAll<UiRect>()) {
        if (rect->Node().Name().starts_with(prefix) && Learner::CanReach(rect->Node())) {
            names.emplace_back(rect->Node().Name());
        }
    }
    return names;
}

bool DailyPlayer::Press(const char* element) { return Press(GameDriver::FindElement(element)); }

bool DailyPlayer::Press(const SceneNode* element) { return Learner::Press(_game, element); }
