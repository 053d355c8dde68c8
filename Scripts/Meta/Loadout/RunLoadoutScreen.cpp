/*
 * Shows the loadout over the hidden main menu and controls both ways out: back to the menu or on
 * to the battle scene. Open takes ownership of the loadout, then Build has to run before Refresh,
 * because Refresh writes to the diamond label and to the three part components that Build adds.
 * While a lesson leads, _lead holds the name of the element that may react, and both ways out
 * answer with a dialog instead. The LoadoutUi functions at the end give the parts a common header,
 * list and outline.
 */
#include "Meta/Loadout/RunLoadoutScreen.h"

#include <fmt/format.h>

#include "Data/DataServiceLocator.h"
#include "Data/IDataService.h"
#include "Engine/Scene/Scenes.h"
#include "Meta/Loadout/LoadoutQuickSlots.h"
#include "Meta/Loadout/LoadoutRelicColumn.h"
#include "Meta/Loadout/LoadoutSkillColumn.h"
#include "Meta/MainMenuController.h"
#include "Platform/QuorCloudSaveSync.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

using namespace UiPalette;

void RunLoadoutScreen::Open(std::unique_ptr<RunLoadout> loadout, std::string battleSceneName) {
    _loadout = std::move(loadout);
    _battleSceneName = std::move(battleSceneName);
    // Runs when the event is raised, not now. The flag is the one that
    // MainMenuController::TryOpenPendingRunLoadout takes up and clears on the menu's first frame,
    // so the player lands here again, with the choices that KeepForNext stored.
    QuorCloudSaveSync::MenuReopens.Add(this, [this] {
        _loadout->KeepForNext();
        GameManager::Instance().PendingOpenRunLoadout = true;
    });
    // Hidden instead of destroyed, so that Close can bring the same menu back.
    _hiddenMenu = MainMenuController::RuntimeUiCanvasRoot();
    if (_hiddenMenu) _hiddenMenu->SetActive(false);
    Build();
    Refresh();
    Get<LoadoutRelicColumn>()->FlashGrownCapacity();
}

void RunLoadoutScreen::Close() {
    if (_hiddenMenu) _hiddenMenu->SetActive(true);
    Node().Destroy();
}

void RunLoadoutScreen::Refresh() {
    // The count is fetched anew each time, so a purchase shows up without being passed along.
    _diamonds->SetText(fmt::format("当前拥有钻石：{} 个", DataServiceLocator::Data()->GetOrCreatePlayerData().Diamond));
    Get<LoadoutRelicColumn>()->Refresh();
    Get<LoadoutSkillColumn>()->Refresh();
    Get<LoadoutQuickSlots>()->Refresh();
}

void RunLoadoutScreen::LeadTo(std::string element) {
    // The lesson calls this every frame while it waits for a press; without this line each of
    // those frames would refresh all parts. An optional without a value equals no string, so the
    // first call after StopLeading goes through.
    if (_lead == element) return;
    _lead = std::move(element);
    Refresh();
}

void RunLoadoutScreen::StopLeading() {
    _lead.reset();
    Refresh();
}

void RunLoadoutScreen::Build() {
    Ui::Label("Title", *this, {0.3f, 0.915f, 0.7f, 0.99f}, "出发准备",
              {.size = 52.0f, .color = TextPrimary, .bold = true});
    Node().Add<LoadoutSkillColumn>().Build();
    Node().Add<LoadoutRelicColumn>().Build();
    BuildBottomBar();
}

void RunLoadoutScreen::BuildBottomBar() {
    // Places are left, bottom, right and top as shares of the parent. The label and buttons are
    // children of the screen, not of this bar, so the confirm button's top of 0.102 is measured
    // like the bar's 0.108 and stays inside it.
    Ui::Panel("BottomBar", *this, {0.0f, 0.0f, 1.0f, 0.108f}, P02);
    Node().Add<LoadoutQuickSlots>().Build();
    _diamonds = Ui::Label("DiamondCountTxt", *this, {0.395f, 0.024f, 0.608f, 0.088f}, "",
                          {.size = 23.0f, .color = ElementIce, .wrap = false});
    GameButton::Create(
        "Back", *this, {0.62f, 0.014f, 0.75f, 0.094f}, "返回",
        {.fill = P10, .label = {.size = 26.0f, .bold = true}, .sound = UiAudio::Kind::Cancel, .isClosing = true},
        [this] { Leave(); });
    GameButton::Create(
        "Tut_ReadyConfirm", *this, {0.77f, 0.01f, 0.99f, 0.102f}, "准备完毕！",
        {.fill = Cta, .label = {.size = 32.0f, .bold = true, .smallest = 22.0f}, .sound = UiAudio::Kind::Confirm},
        [this] { Confirm(); });
}

void RunLoadoutScreen::Leave() {
    if (IsLed()) return ShowInfoDialog("请先完成高亮区域的准备教学。");
    Close();
}

void RunLoadoutScreen::Confirm() {
    if (IsLed()) return ShowInfoDialog("请先完成高亮区域的准备教学，再确认出发。");
    // A reason keeps the screen open with the choices as they are; only an empty one lets the
    // battle load.
    if (const std::string reason = _loadout->TryHandOver(); !reason.empty()) return ShowInfoDialog(reason);
    // Close would show the menu again just before the scene changes.
    Node().Destroy();
    Scenes::Load(_battleSceneName);
}

// --- Dialogs ---

void RunLoadoutScreen::ShowInfoDialog(const std::string& message) {
    // The last mark of TutorialLoadoutDirector closes when it finds this name, so both places have
    // to change together.
    Image& dim = Kit::Modal("InfoDialog", *this, CanvasOrders::BlockingDialog, P07.WithAlpha(0.72f));
    Image& box = Kit::Card("Box", dim, {0.28f, 0.32f, 0.72f, 0.68f}, P02);
    Ui::Label("Text", box, {0.08f, 0.28f, 0.92f, 0.92f}, message, {.size = 28.0f, .color = TextPrimary});
    // The handler outlives this call. It refers to the modal's Image itself, not to a local
    // variable.
    GameButton::Create(
        "Ok", box, {0.22f, 0.06f, 0.78f, 0.26f}, "知道了",
        {.fill = Cta, .label = {.size = 30.0f, .bold = true}, .sound = UiAudio::Kind::Confirm, .isClosing = true},
        [&dim] { dim.Node().Destroy(); });
}

void RunLoadoutScreen::AskToUnlock(const std::string& what, int diamonds, std::function<bool()> buy) {
    const int owned = DataServiceLocator::Data()->GetOrCreatePlayerData().Diamond;
    // Worked out once, when the dialog opens: with a price of 50, owning 50 is enough, while 49
    // adds the red line and disables the button.
    const bool canPay = owned >= diamonds;
    Image& dim = Kit::Modal("RunUnlockDialog", *this, CanvasOrders::BlockingDialog, P07.WithAlpha(0.72f));
    Image& box = Kit::Card("Box", dim, {0.24f, 0.26f, 0.76f, 0.74f}, P02);
    Ui::Label("Title", box, {0.06f, 0.8f, 0.94f, 0.96f}, "本局解锁确认",
              {.size = 34.0f, .color = TextPrimary, .bold = true});
    Ui::Label("Body", box, {0.08f, 0.28f, 0.92f, 0.78f},
              fmt::format("是否花费 {} 钻石在本局解锁「{}」？\n\n当前拥有钻石：{} 个{}", diamonds, what, owned,
                          canPay ? "" : "\n\n<color=#E07070>钻石不足，无法解锁</color>"),
              {.size = 28.0f, .color = TextPrimary, .smallest = 20.0f});
    GameButton::Create(
        "Cancel", box, {0.06f, 0.05f, 0.48f, 0.24f}, "取消",
        {.fill = P10, .label = {.size = 30.0f, .bold = true}, .sound = UiAudio::Kind::Cancel, .isClosing = true},
        [&dim] { dim.Node().Destroy(); });
    // Has no sound of its own, because only the result of buy decides between the purchase and the
    // error sound.
    Button& confirm =
        GameButton::Create("Confirm", box, {0.52f, 0.05f, 0.94f, 0.24f}, canPay ? "确认解锁" : "钻石不足",
                           {.fill = canPay ? Cta : P11, .label = {.size = 30.0f, .bold = true}, .sound = {}},
                           [this, &dim, buy = std::move(buy)] {
                               // A refused purchase leaves the dialog open and refreshes nothing.
                               if (!buy()) return UiAudio::Play(UiAudio::Kind::Error);
                               UiAudio::Play(UiAudio::Kind::Purchase);
                               dim.Node().Destroy();
                               Refresh();
                           });
    confirm.SetInteractable(canPay);
}

// --- What its parts have in common ---

void LoadoutUi::SectionHeader(Ui::Parent parent, const Ui::Place& place, const std::string& title) {
    Image& band = Ui::Panel("SectionBg", parent, place, P02);
    Ui::Outline(band, Border, {3.0f, -3.0f});
    // The accent strip covers the left 1.2 % of the band, and the title starts at 3 %, clear of
    // it.
    Ui::Panel("SectionAccent", band, Ui::Place(0.0f, 0.0f, 0.012f, 1.0f), Cta);
    UiText& text = Ui::Label("Txt", band, {0.03f, 0.0f, 0.988f, 1.0f}, title,
                             {.size = 32.0f, .color = TextPrimary, .alignment = Alignment::MiddleLeft, .bold = true});
    Ui::Shadow(text, P07.WithAlpha(0.55f), {1.0f, -1.0f});
}

ScrollView& LoadoutUi::List(std::string name, Ui::Parent parent, const Ui::Place& place) {
    Image& frame = Ui::Panel(std::move(name), parent, place, P02);
    Ui::Outline(frame, Border, {2.0f, -2.0f});
    return Kit::List(frame, {.padding = Padding::All(10.0f), .spacing = 6.0f, .wheelStep = 30.0f});
}

void LoadoutUi::Frame(Graphic& graphic, bool isSelected) {
    // A selected graphic gets an outline of twice the width, in the colour kept for selection.
    if (isSelected) return Ui::Outline(graphic, BorderSelected, {2.0f, -2.0f});
    Ui::Outline(graphic, P11.WithAlpha(0.55f), {1.0f, -1.0f});
}
