#include "Tests/Support/DailyPlayer.h"

#include <fmt/format.h>

#include <array>
#include <vector>

#include "Engine/Base/Random.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Button.h"
#include "Engine/UI/Pointer.h"
#include "Engine/UI/UiRect.h"
#include "Tests/Support/Pilot.h"

namespace {

constexpr double Glance = 0.3;  // seconds between two looks at the screen
constexpr int PotionsToBuy = 4;
constexpr double LongestWait = 60.0;  // for something to press: a battle is being made
constexpr int FamiliarMoves = 150;    // until it presses other things as well, as people do who find no way on
constexpr int MostMoves = 600;

// What leads on, wherever it stands: what lies over the rest first.
constexpr std::array WayOn = {"Confirm",      "BlackBed",  "知道了",           "Close",
                              "Btn_关闭",     "取消",      "放弃挑战",         "下次再说",
                              "BackButton",   "DepartBtn", "Tut_ReadyConfirm", "Tut_VocabEnter_1",
                              "Menu_词库选择"};

}  // namespace

bool DailyPlayer::PlayRun() {
    _hasPacked = _hasSpent = false;
    bool hasPlayed = false;
    _game.RunUntil([] { return !Scenes::ActiveName().empty(); }, 30.0);  // the books are unpacked at the first start
    double waited = 0.0;
    for (int moves = 0; waited < LongestWait && moves < MostMoves; ++moves) {
        if (hasPlayed && Scenes::ActiveName() == "MainMenu") return true;
        if (Scenes::ActiveName() == "Battle" && !GameDriver::FindElement("BattleLoadScreen") &&
            Scene::FindByTag("Player") && !GameDriver::FindElement("SettlementPanel")) {
            PlayBattle();
            hasPlayed = true;
        }
        const bool isLost = waited > 0.3 * LongestWait || moves > FamiliarMoves;
        const bool hasPressed = isLost && Random::Range(0, 3) == 0 ? _searching.PressSomething() : PressWhatIsNext();
        waited = hasPressed ? 0.0 : waited + Glance;
        _game.Run(Glance);
    }
    _trouble = fmt::format("{} in “{}”", waited < LongestWait ? "no way on" : "nothing to press", Scenes::ActiveName());
    return false;
}

void DailyPlayer::PlayBattle() {
    Pilot pilot(_game, _habits.spellsRight);
    pilot.Play(_habits.longestRun);
    _lastRun = pilot.Summary();
    if (!pilot.GetDiary().victory && Press("QuitBattleBtn")) Press("QuitButton");
    // The defeat is told before the settlement.
    _game.RunUntil([] { return GameDriver::FindElement("BackButton") != nullptr; }, 15.0);
}

// Potions for the next run, and better relics.
void DailyPlayer::SpendEarnings() {
    const auto pressIn = [this](const char* element, const char* button) {
        const SceneNode* node = GameDriver::FindElement(element);
        return node && Press(node->FindDescendant(button));
    };
    _hasSpent = true;
    if (Press("Menu_钻石商城")) {
        for (int i = 0; i < PotionsToBuy; ++i) pressIn("Product_SmallHpPotion", "Buy");
        pressIn("DiamondShopOverlay", "Close");
    }
    if (Press("Menu_局外背包")) {
        Press("RelicsTab");
        for (const std::string& relic : InReach("Relic_")) pressIn(relic.c_str(), "UpgradeBtn");
        pressIn("MetaRelicCabinetOverlay", "Close");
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
    return false;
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
        if (rect->Node().Name().starts_with(prefix) && Pilot::CanReach(rect->Node())) {
            names.emplace_back(rect->Node().Name());
        }
    }
    return names;
}

bool DailyPlayer::Press(const char* element) { return Press(GameDriver::FindElement(element)); }

bool DailyPlayer::Press(const SceneNode* element) {
    if (!element || !Pilot::CanReach(*element)) return false;
    if (const auto* button = element->Get<Button>(); button && !button->IsInteractable()) return false;
    _game.Tap(element->Rect()->ScreenRect().Center());
    return true;
}
