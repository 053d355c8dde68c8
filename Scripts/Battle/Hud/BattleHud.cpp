#include "Battle/Hud/BattleHud.h"

#include <algorithm>

#include "Battle/Hud/HintScrollGuide.h"
#include "Battle/Hud/HudButtons.h"
#include "Battle/Hud/LootArrivals.h"
#include "Battle/Hud/MiniMap.h"
#include "Battle/Hud/MoveStick.h"
#include "Battle/Hud/PlayerBars.h"
#include "Battle/Hud/QuickBar.h"
#include "Battle/Hud/RelicLane.h"
#include "Battle/Hud/SkillSlots.h"
#include "Battle/Hud/TaskCard.h"
#include "Battle/Hud/Windows/BackpackPanel.h"
#include "Battle/Hud/Windows/CharacterPanel.h"
#include "Battle/Hud/Windows/LevelUpPanel.h"
#include "Battle/Hud/Windows/QuitConfirm.h"
#include "Battle/Hud/Windows/RelicDetail.h"
#include "Battle/Hud/Windows/SettlementPanel.h"
#include "Battle/Hud/Windows/ShopPanel.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Skills/SkillController.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Text/GlyphAtlas.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"

namespace {

constexpr size_t LettersPerFrame = 60;

constexpr Key QuickKeys[] = {Key::Digit1, Key::Digit2, Key::Digit3, Key::Digit4};

}  // namespace

// --- The panels ---

void BattleHud::AddPanels() {
    // Always visible; later ones are drawn over earlier ones.
    AddPanel<TaskCard>();
    AddPanel<MiniMap>();
    AddPanel<PlayerBars>();
    AddPanel<QuickBar>();
    AddPanel<SkillSlots>();
    AddPanel<MoveStick>();
    AddPanel<RelicLane>();  // after the stick, whose touch pad would catch the taps on its chips
    AddPanel<HudButtons>();
    AddPanel<LootArrivals>();
    AddPanel<HintScrollGuide>();

    // Windows; their sorting orders tell which lies on top.
    AddPanel<CharacterPanel>();
    AddPanel<LevelUpPanel>();
    AddPanel<QuitConfirm>();
    AddPanel<BackpackPanel>();
    AddPanel<ShopPanel>();
    AddPanel<RelicDetail>();
    AddPanel<SettlementPanel>();
}

void BattleHud::Take(HudPanel& panel, HudWindow* window) {
    panel._hud = this;
    _panels.push_back(&panel);
    if (window) _windows.push_back(window);
    panel.Build();
    if (_player) panel.BindPlayer(*_player);
}

void BattleHud::EnsureCanvas() {
    if (_canvasGo) return;
    _canvasGo = Canvas::Create("BattleCanvas", CanvasOrders::BattleHud).Node();
    AddPanels();
}

// Called while the load screen covers everything, so that nobody notices how long the widgets take to build.
void BattleHud::RegisterPlayer(SceneNode& player) {
    EnsureCanvas();
    _player = player;
    for (HudPanel* panel : _panels) panel->BindPlayer(player);
}

Routine BattleHud::CoRehearse() {
    co_await CoDrawLetters();
    for (HudWindow* window : _windows) {
        if (!window->Rehearse()) continue;
        co_await CoDrawLetters();
        co_await NextFrame();
        window->EndRehearsal();
    }
}

// A new interface is slow mostly because its letters are drawn for the first time. The canvas stays hidden until all of
// them are drawn, a limited number in each frame.
Routine BattleHud::CoDrawLetters() {
    auto* canvas = _canvasGo->Get<Canvas>();
    canvas->SetVisible(false);
    const std::vector<UiText*> found = _canvasGo->GetAllInChildren<UiText>();
    const std::vector<Ref<UiText>> texts(found.begin(), found.end());
    for (const Ref<UiText>& text : texts) {
        if (text) text->Mesh(canvas->ScaleFactor());
        if (GlyphAtlas::CountNew() >= LettersPerFrame) co_await NextFrame();
    }
    canvas->SetVisible(true);
}

void BattleHud::OnEnable() { s_instance = this; }

void BattleHud::OnDisable() {
    if (s_instance == this) s_instance = nullptr;
}

void BattleHud::OnDestroy() {
    if (_canvasGo) _canvasGo->Destroy();
}

// --- Called by the run's director ---

void BattleHud::BindTask(const HudTask& task) {
    EnsureCanvas();
    _task = task;
    Panel<TaskCard>()->Show(task);
}

void BattleHud::SetTimeRemaining(float seconds) {
    if (auto* card = Panel<TaskCard>()) card->ShowTime(seconds);
}

void BattleHud::OnAllTasksProcessed() {
    EnsureCanvas();
    Panel<TaskCard>()->ShowFreeExploration();
}

void BattleHud::ShowUpgradePanel(int newLevel) {
    EnsureCanvas();
    Panel<LevelUpPanel>()->ShowLevel(newLevel);
}

void BattleHud::ShowSettlement(RunSettlement settlement) {
    EnsureCanvas();
    SpellingChallengeOverlay::DismissActive();  // a chest may have opened one in the frame in which the run ended
    Panel<SettlementPanel>()->ShowRun(std::move(settlement));
}

void BattleHud::LeaveToMainMenu(std::string_view reason) {
    SpellingChallengeOverlay::DismissActive();
    BattleGameplayPause::ClearAll(reason);
    Scenes::Load("MainMenu");
}

// --- Pausing ---

void BattleHud::ApplyCombatPauseFromUi(bool levelUpCeremony, bool bossKillCinematic) {
    using namespace BattleGameplayPause;
    uint32_t open = 0, closed = 0;
    const auto sort = [&](Reason reason, bool isOpen) { (isOpen ? open : closed) |= reason; };
    for (const HudWindow* window : _windows) sort(window->PauseReason(), window->IsOpen());
    sort(SpellingChallenge, SpellingChallengeOverlay::IsBlockingGameHotkeys());
    sort(LevelUpCeremony, levelUpCeremony);
    sort(BossKillCinematic, bossKillCinematic);
    // New reasons are set before old ones are cleared: when one window follows another, the clock must not start.
    Push(open);
    Pop(closed);
}

void BattleHud::SyncPause() const {
    if (_commands.SyncGameplayPause) _commands.SyncGameplayPause();
}

// Whoever looks at another window can't defend the hero.
void BattleHud::OnApplicationFocus(bool focused) {
    _isUnattended = !focused;
    PauseWhenUnattended();
}

// Windows and ceremonies pause already, and a fallen hero needs no defence. Some of that ends by itself: the question opens
// when the fight would go on.
void BattleHud::PauseWhenUnattended() {
    const auto* health = OfPlayer<PlayerHealth>();
    if (!_isUnattended || !health || health->IsDead()) return;
    if (BattleGameplayPause::HasReason(~uint32_t{BattleGameplayPause::CombatHitStop})) return;
    _isUnattended = false;  // asked once: who goes on playing is there, whatever the system says about the focus
    Window(BattleGameplayPause::QuitConfirm)->Open();
}

// --- Windows ---

HudWindow* BattleHud::Window(BattleGameplayPause::Reason reason) const {
    const auto window = std::ranges::find(_windows, reason, &HudWindow::PauseReason);
    return window == _windows.end() ? nullptr : *window;
}

HudWindow* BattleHud::TopWindow() const {
    HudWindow* top = nullptr;
    for (HudWindow* window : _windows) {
        if (window->IsOpen() && (!top || window->SortingOrder() > top->SortingOrder())) top = window;
    }
    return top;
}

bool BattleHud::IsOpen(BattleGameplayPause::Reason window) const {
    const HudWindow* found = Window(window);
    return found && found->IsOpen();
}

BattleGameplayPause::Reason BattleHud::FrontWindow() const {
    const HudWindow* top = TopWindow();
    return top ? top->PauseReason() : BattleGameplayPause::None;
}

void BattleHud::Close(BattleGameplayPause::Reason window) {
    if (IsOpen(window)) Window(window)->Close();
}

void BattleHud::CloseAllBut(BattleGameplayPause::Reason window) {
    for (HudWindow* other : _windows) {
        if (other->IsOpen() && other->PauseReason() != window) other->Close();
    }
}

void BattleHud::Toggle(BattleGameplayPause::Reason window) {
    HudWindow* found = Window(window);
    if (!found) return;
    if (found == TopWindow()) found->Close();
    else found->Open();  // one that lies behind another comes to the front
}

void BattleHud::HandleEscapeCloseTop() {
    HudWindow* top = TopWindow();
    // A question lies over all windows. The one that asked goes with it, unless another has opened between them.
    const auto asked = std::ranges::find_if(_windows, &HudWindow::CloseQuestion);
    if (asked != _windows.end() && *asked != top) return;
    if (top) top->Close();
    else Window(BattleGameplayPause::QuitConfirm)->Open();
}

// --- Keys ---

bool BattleHud::CancelAim() const {
    auto* skills = OfPlayer<SkillController>();
    if (!skills || !skills->IsAiming()) return false;
    skills->CancelAim();
    return true;
}

// The backpack, the character sheet and the shop replace each other. Windows above them have to be answered first.
bool BattleHud::IsInTheWay(const HudWindow* top, const HudWindow& wanted) const {
    return top && top != &wanted && top->SortingOrder() > CanvasOrders::Shop && !wanted.OpensOver(*top);
}

void BattleHud::OnFrame() {
    PauseWhenUnattended();
    if (!_canvasGo || BattleGameplayPause::HasReason(BattleGameplayPause::LoadPreview)) return;
    if (TutorialSkipChrome::IsAsking()) {
        if (Input::WasPressed(Key::Escape)) GameButton::PressClosing();
        return;
    }
    if (Input::IsTextEntered() || SpellingChallengeOverlay::IsBlockingGameHotkeys() ||
        IsOpen(BattleGameplayPause::Settlement))
        return;
    if (Input::WasPressed(Key::Escape) && !CancelAim()) HandleEscapeCloseTop();
    if (!_player) return;
    for (const HudWindow* window : _windows) {
        for (const Key key : window->Keys()) {
            if (Input::WasPressed(key) && !IsInTheWay(TopWindow(), *window)) Toggle(window->PauseReason());
        }
    }
    for (size_t slot = 0; slot < std::size(QuickKeys); ++slot) {
        if (!Input::WasPressed(QuickKeys[slot])) continue;
        Close(BattleGameplayPause::Backpack);
        if (auto* inventory = OfPlayer<PlayerInventory>()) inventory->UseQuickSlot(static_cast<int>(slot));
    }
}
