/*
 * Builds the main menu in code, with navigation buttons in the left quarter and a content area in
 * the rest, and decides what comes up first: a pending loadout or the lesson step that is due.
 * CreateDefaultUI makes the canvas before the parts that hang on it and publishes its root, which
 * the loadout screen hides and shows again. Buttons open overlays or panels, and ClearContent
 * empties the content area between them. ApplyMenuTeachGate locks buttons by the tutorial's state
 * and has to run again after each change of it. OnFrame handles Escape.
 */
#include "Meta/MainMenuController.h"

#include <fmt/format.h>

#include <utility>

#include "Audio/GameMusic.h"
#include "Core/DebugSessionLog.h"
#include "Core/GameManager.h"
#include "Data/DataServiceLocator.h"
#include "Data/TutorialConfig.h"
#include "Data/Words/VocabRegistry.h"
#include "Engine/App/Application.h"
#include "Engine/Base/Dates.h"
#include "Engine/Input/Input.h"
#include "Engine/Resources/Resources.h"
#include "Meta/DiamondShopOverlay.h"
#include "Meta/MainMenuNavColors.h"
#include "Meta/MenuUpgradeAlertBounce.h"
#include "Meta/MetaRelicCabinetOverlay.h"
#include "Meta/RelicCabinetCatalog.h"
#include "Meta/TutorialCurriculumPromptOverlay.h"
#include "Meta/TutorialMenuVocabDirector.h"
#include "Platform/CloudSaveStatus.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Platform/PlatformStatusToast.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "Tutorial/TutorialStoryOverlay.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"
#include "UI/UiFontSizes.h"

namespace {

constexpr const char* BackgroundArt = "Art/UI/main_menu_bg";
// Pictures of the menu's screens: other threads load them before a screen is opened.
constexpr const char* PreloadedFolders[] = {"Art/Skills/", "Art/Items/", "Art/Monster/"};
// Shares of the screen's height. On a phone, the buttons are a thumb's breadth apart.
constexpr float FirstButtonBottom = 0.74f, MenuButtonHeight = 0.096f, MenuButtonStep = 0.1043f;
// Values above 1 brighten a button and those below darken it; disabled ones also turn slightly
// transparent.
constexpr Button::Tints MenuButtonTints{
    .highlighted = {1.25f, 1.25f, 1.25f}, .pressed = {0.72f, 0.72f, 0.72f}, .disabled = {0.45f, 0.45f, 0.45f, 0.85f}};
constexpr Color ActiveButtonColor{1.3f, 1.3f, 1.3f};

// A static inside a function is made at first use, so it doesn't depend on the order in which
// globals are initialized. It is empty until CreateDefaultUI sets it, so callers of
// RuntimeUiCanvasRoot have to expect null.
Ref<SceneNode>& CanvasRoot() {
    static Ref<SceneNode> s_root;
    return s_root;
}

// The data has to be JSON text already; the default is an empty object.
void Note(const char* message, const std::string& data = "{}") {
    DebugSessionLog::Write("FZ2", "MainMenuController.Start", message, data);
}

// Written by ShowHomeContent and looked up by OnFrame, which takes a content area with this child
// for the home view.
constexpr const char* Watermark = "BgWatermark";

}  // namespace

void MainMenuController::ReadAhead() { Resources::Preload(BackgroundArt); }

SceneNode* MainMenuController::RuntimeUiCanvasRoot() { return CanvasRoot().Get(); }

void MainMenuController::RefreshAfterPlatformReady() {
    // Comes first, because the gate and the story below depend on the tutorial's state. It runs
    // even when there is no menu in the scene, so that a menu built later starts from the
    // reconciled state.
    TutorialConfig::ReconcilePersistedCompletionFlag();
    auto* menu = Scene::Find<MainMenuController>();
    if (!menu) return;
    menu->ApplyMenuTeachGate();
    menu->TryShowFirstLaunchStory();
    menu->RefreshBackpackUpgradeAlert();
}

void MainMenuController::OnFirstFrame() {
    const Stopwatch watch;
    Note("enter");
    if (GameMusic* music = GameMusic::Instance()) music->EnterNonCombat();
    CreateDefaultUI();
    for (const char* folder : PreloadedFolders) Resources::Preload(folder);
    // Has to follow CreateDefaultUI: the loadout screen hides the canvas root when it opens, and
    // before that call there is no root to hide.
    TryOpenPendingRunLoadout();
    PlatformStatusToast::OnMenuOpened();
    // Doubled braces are how fmt writes a single one, so 37 milliseconds become {"ms":37}.
    Note("CreateDefaultUI done", fmt::format(R"({{"ms":{}}})", static_cast<int>(watch.Milliseconds())));
}

void MainMenuController::CreateDefaultUI() {
    Canvas& canvas = Canvas::Create("Canvas", CanvasOrders::MainMenu);
    Image& background = Ui::Panel("Background", canvas, {0.25f, 0.0f, 1.0f, 1.0f}, Color::White);
    background.SetSprite(Resources::LoadSprite(BackgroundArt));
    background.SetType(Image::Type::Simple);
    Image& left = Ui::Panel("LeftMenu", canvas, {0.0f, 0.0f, 0.25f, 1.0f}, UiPalette::SurfaceMain);
    // Lies exactly over the background picture, with only 18 % opacity, so the picture shows
    // through behind the panels.
    Image& content =
        Ui::Panel("ContentRoot", canvas, {0.25f, 0.0f, 1.0f, 1.0f}, UiPalette::SurfaceDeep.WithAlpha(0.18f));
    _contentRoot = content.Rect();
    Ui::Picture("Title", left, {0.017f, 0.852f, 0.983f, 0.978f},
                Resources::LoadSprite("Art/UI/title_brisk_lore_ember_quill"));
    CreateMainMenuButtons(left.Node());
    AddCloudSaveStatusLabel(left.Node());
    // Needs the buttons, since it walks through the list that CreateMainMenuButtons has filled.
    ApplyMenuTeachGate();
    ShowHomeContent();
    CanvasRoot() = canvas.Node();
    TutorialSkipChrome::Skipped.Add(this, &MainMenuController::OnTeachingSkipped);
    // Comes last, because the coach is given this menu to work on, and its buttons and content
    // have to exist by then.
    TryShowFirstLaunchStory();
}

void MainMenuController::CreateMainMenuButtons(SceneNode& menuRoot) {
    using namespace MainMenuNavColors;
    // The order of these calls is the order on the screen from top to bottom, because
    // AddMenuButton derives each place from the number of buttons made so far.
    AddMenuButton(menuRoot, Vocab, VocabFill, [this] { ShowVocabSelection(); });
    _backpackMenuBtn = AddMenuButton(menuRoot, Backpack, BackpackFill, [this] {
        MetaRelicCabinetOverlay::Show([this] { RefreshBackpackUpgradeAlert(); });
    });
    // Has to follow the assignment of _backpackMenuBtn, without which it does nothing.
    RefreshBackpackUpgradeAlert();
    AddMenuButton(menuRoot, Codex, CodexFill, [this] { ShowMonsterCodex(); });
    AddMenuButton(menuRoot, WrongWords, WrongWordsFill, [this] { ShowWrongWordsPanel(); });
    AddMenuButton(menuRoot, Shop, ShopFill, [] { DiamondShopOverlay::Show(); });
    AddMenuButton(menuRoot, Settings, SettingsFill, [this] { ShowGameSettingsPanel(); });
    AddMenuButton(menuRoot, Quit, QuitFill, [this] { ShowQuitGameConfirm(); });
}

Button& MainMenuController::AddMenuButton(SceneNode& menuRoot, const std::string& label, Color fill,
                                          std::function<void()> action) {
    // The first button's bottom is at 0.74, the seventh's at 0.74 - 6 * 0.1043 = 0.114, still
    // above the status label, which ends at 0.07. The step exceeds the height by 0.0083, which is
    // the gap between two buttons.
    const float y = FirstButtonBottom - MenuButtonStep * static_cast<float>(_menuNavButtons.size());
    Image& image = Ui::Panel(MainMenuNavColors::ButtonOf(label), menuRoot, {0.08f, y, 0.92f, y + MenuButtonHeight},
                             Color::White, GameButtonSprite::CreateButton(fill));
    Button& button = Ui::MakeButton(image, [this, &image, action = std::move(action)] {
        // The old button is reset before the new one is lit. The other way round, a second press
        // on the same button would leave it unlit.
        if (_activeMenuBtnImage) _activeMenuBtnImage->SetColor(UiPalette::White);
        _activeMenuBtnImage = image;
        image.SetColor(ActiveButtonColor);
        action();
    });
    button.SetTints(MenuButtonTints);
    UiAudio::Bind(button, UiAudio::Kind::Click);
    _menuNavButtons.emplace_back(button);
    GameButton::SetOff(
        Ui::Label("Text", image, {0.04f, 0.0f, 0.96f, 1.0f}, label,
                  {.size = 28.0f, .color = UiPalette::White, .bold = true, .smallest = UiFontSizes::SmallestPx}),
        fill);
    return button;
}

void MainMenuController::RefreshBackpackUpgradeAlert() {
    if (!_backpackMenuBtn) return;
    MenuUpgradeAlertBounce::Bind(_backpackMenuBtn.Get(), RelicCabinetCatalog::HasAnyUpgradeable(
                                                             DataServiceLocator::Data(), DataServiceLocator::Dict()));
}

void MainMenuController::AddCloudSaveStatusLabel(SceneNode& menuRoot) {
    _cloudSaveStatusText =
        Ui::Label("CloudSaveStatus", menuRoot, {0.06f, 0.012f, 0.94f, 0.07f}, "",
                  {.size = 16.0f, .color = UiPalette::TextSecondary, .overflow = Overflow::Truncate});
    // Fills the label once by hand, because the subscription below only reports later changes.
    RefreshCloudSaveStatus();
    CloudSaveStatus::Changed().Add(this, &MainMenuController::RefreshCloudSaveStatus);
}

void MainMenuController::RefreshCloudSaveStatus() {
    if (_cloudSaveStatusText) _cloudSaveStatusText->SetText(CloudSaveStatus::StatusLine());
}

// Until the tutorial is completed, every button is locked. After that, a due vocabulary lesson
// leaves just the vocabulary button open, and without one all are open.
void MainMenuController::ApplyMenuTeachGate() {
    const bool completed = TutorialConfig::IsTutorialCompleted();
    const bool lesson = TutorialConfig::ShouldRunMenuVocabPickTeach();
    // Buttons get their node names from the same ButtonOf call, so the comparison below holds even
    // if a label changes.
    const std::string vocab = MainMenuNavColors::ButtonOf(MainMenuNavColors::Vocab);
    for (const Ref<Button>& button : _menuNavButtons) {
        if (button) button->SetInteractable(completed && (!lesson || button->Node().Name() == vocab));
    }
    TutorialSkipChrome::Sync();
}

// Shows at most one step per call. Wait isn't polled here: RefreshAfterPlatformReady asks again.
void MainMenuController::TryShowFirstLaunchStory() {
    using enum TutorialConfig::PostLoginTeachStep;
    switch (TutorialConfig::GetPostLoginTeachStep(GameBootLoadingScreen::IsActive())) {
        case Wait:
        case None: return;
        case CurriculumPrompt: return TutorialCurriculumPromptOverlay::Show();
        case OpeningStory: return ShowOpeningStory();
        case VocabCoach: return TutorialMenuVocabDirector::TryStart(*this);
    }
}

void MainMenuController::ShowOpeningStory() {
    // Both the menu's first frame and RefreshAfterPlatformReady can lead here, and the second call
    // mustn't put another story over the first.
    if (Scene::FindNode(TutorialStoryOverlay::ObjectName)) return;
    TutorialConfig::EnsureStarterDiamondGift();
    TutorialStoryOverlay::Show([this] {
        // Has to precede the gate, which reads this state: in the other order the buttons would
        // stay locked after the story.
        TutorialConfig::MarkTutorialCompleted();
        ShowHomeContent();
        ApplyMenuTeachGate();
        TutorialMenuVocabDirector::TryStart(*this);
    });
}

void MainMenuController::OnTeachingSkipped() {
    // Skipping changes what the gate depends on, so the buttons are set anew first.
    ApplyMenuTeachGate();
    if (_contentRoot->Node().FindChild("VocabPanel")) ShowVocabSelection();  // built anew: the lesson had locked books
}

void MainMenuController::TryOpenPendingRunLoadout() {
    GameManager& game = GameManager::Instance();
    if (!game.PendingOpenRunLoadout) return;
    // Cleared before the loadout opens, so that one request opens it once and a later visit to the
    // menu starts normally.
    game.PendingOpenRunLoadout = false;
    // An id of 0, or one that the registry doesn't know, falls back to the first vocabulary. That
    // fallback needs at least one registered, since front() on an empty list is undefined.
    const bool known = game.CurrentVocabId > 0 && VocabRegistry::GetMeta(game.CurrentVocabId);
    ReturnToLoadout(known ? game.CurrentVocabId : VocabRegistry::AllVocabs().front().VocabId);
}

// --- The content area ---

void MainMenuController::ClearContent() {
    // Removes only the children; the root stays, because later panels are put into it.
    if (_contentRoot) _contentRoot->Node().DestroyChildren();
}

void MainMenuController::ShowHomeContent() {
    ClearContent();
    // With the picture present, home is an empty content area. OnFrame therefore accepts either no
    // children or the watermark as home.
    if (Resources::LoadSprite(BackgroundArt)) return;  // the text only stands in for a missing picture
    Ui::Label(Watermark, *_contentRoot, {0.1f, 0.55f, 0.9f, 0.8f}, "游戏背景图",
              {.size = 56.0f, .color = UiPalette::P11.WithAlpha(0.3f), .bold = true});
}

// --- Leaving ---

// Escape presses the button that closes the topmost window, then closes the open panel, and at last asks whether to
// quit. In a text field it only ends typing.
void MainMenuController::OnFrame() {
    if (!Input::WasPressed(Key::Escape) || Input::IsTextEntered()) return;
    // Goes before the menu's own handling, so one key press closes one thing. With a panel open,
    // the first Escape returns home, the second asks about quitting, and the third presses the
    // cancel button of that question.
    if (GameButton::PressClosing()) return;
    if (!GameButton::IsInFront(*_menuNavButtons.back())) return;  // a lesson or the story is at it
    if (_contentRoot->Node().ChildCount() == 0 || _contentRoot->Node().FindChild(Watermark)) {
        return ShowQuitGameConfirm();
    }
    // No panel is open any more, so no button may stay lit.
    if (_activeMenuBtnImage) _activeMenuBtnImage->SetColor(UiPalette::White);
    ShowHomeContent();
}

void MainMenuController::ShowQuitGameConfirm() {
    // The dialog hangs on this node under a fixed name, so the quit button and Escape can't stack
    // two of them.
    if (Node().FindChild("QuitGameConfirm")) return;
    Image& dim = Kit::Modal("QuitGameConfirm", *this, CanvasOrders::QuitGame);
    // Held as a Ref and copied into close, so that close can tell whether the dialog still exists,
    // whichever button calls it.
    const Ref<SceneNode> dialog = dim.Node();
    const auto close = [dialog] {
        if (dialog) dialog->Destroy();
    };

    Image& card = Ui::Panel("Card", dim, {0.28f, 0.34f, 0.72f, 0.66f}, Color::White,
                            GameButtonSprite::CreateButton(UiPalette::SurfaceDeep));
    Ui::Label("Title", card, {0.06f, 0.62f, 0.94f, 0.92f}, "退出游戏",
              {.size = 34.0f, .color = UiPalette::White, .bold = true});
    Ui::Label("Body", card, {0.08f, 0.32f, 0.92f, 0.62f}, "确定要退出游戏吗？",
              {.size = 24.0f, .color = UiPalette::TextSecondary});

    const auto addButton = [&card](const std::string& label, float x0, float x1, Color fill, UiAudio::Kind sound,
                                   std::function<void()> action) {
        const Ui::LabelLook look{.size = 26.0f, .color = GameButton::ContrastingLabelOn(fill), .bold = true};
        // Just the button with the cancel sound counts as closing, so Escape presses 取消 and can't
        // quit the game by itself.
        GameButton::Create("Btn_" + label, card, {x0, 0.08f, x1, 0.28f}, label,
                           {.fill = fill, .label = look, .sound = sound, .isClosing = sound == UiAudio::Kind::Cancel},
                           std::move(action));
    };
    addButton("取消", 0.06f, 0.48f, UiPalette::SurfaceCard, UiAudio::Kind::Cancel, close);
    addButton("退出", 0.52f, 0.94f, UiPalette::Danger, UiAudio::Kind::Confirm, [close] {
        close();
        Application::Quit();
    });
}
