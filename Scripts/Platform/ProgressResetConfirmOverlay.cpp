/*
 * Builds a modal dialog and drives one reset from the typed phrase to the main menu. Show puts a
 * ResetDialog on the overlay's node, and Build fills it with the card, the input and two buttons.
 * Confirm checks the input and starts RunReset, which hands the erasing to QuorCloudSaveSync and
 * waits for its result. A reset that erased nothing leaves the dialog open for another try; one
 * that did leads to the main menu, even if the cloud hasn't followed yet.
 */
#include "Platform/ProgressResetConfirmOverlay.h"

#include "Engine/Base/Text.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Platform/IStorePlatform.h"
#include "Platform/PlatformStatusToast.h"
#include "Platform/QuorCloudSaveSync.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

namespace {

constexpr const char* DialogName = "ProgressResetConfirmOverlay";
// Compared as a whole string. HowToConfirm, the input's placeholder and the message in Confirm
// spell it out again, so all of them have to change together.
constexpr const char* RequiredPhrase = "我确认";
constexpr int LongestInput = 16;
// Real seconds.
constexpr double TimeToRead = 1.1;  // before the menu opens, where a toast repeats the message
constexpr float GoodNewsSeconds = 3.0f, BadNewsSeconds = 5.0f;
constexpr const char* Erased =
    "将被清空的内容包括但不限于：\n"
    "· 已背单词 / 掌握进度与错词本\n"
    "· 单词法宝、局外品阶养成\n"
    "· 钻石与局外仓库消耗品\n"
    "· 技能解锁、开局槽扩展等养成\n"
    "· 新手教程完成状态（将再次要求完成教程）\n\n";
constexpr const char* HowToConfirm = "若确定继续，请在下方输入框中完整输入：我确认";

// The texts mention a cloud only when the store has one.
struct Texts {
    const char *title, *warning, *account, *busy;
};
constexpr Texts WithCloud{"重置进度（含云存档）", "此操作将永久清空本机与云端的局外进度，且不可恢复。\n\n",
                          "不会删除 星渡集市账号本身。\n\n", "正在清空本机与云存档，请稍候…"};
// The empty account text makes that paragraph vanish when Build joins the parts.
constexpr Texts DeviceOnly{"重置进度", "此操作将永久清空本机的局外进度，且不可恢复。\n\n", "",
                           "正在清空本机进度，请稍候…"};

// Sits on the overlay's own node, so destroying Node() closes the whole dialog, not just the card.
class ResetDialog : public Component {
public:
    void Build(Image& overlay) {
        Image& card = Kit::Card("Card", overlay, {0.14f, 0.12f, 0.86f, 0.9f}, UiPalette::SurfaceMain);
        Ui::Label("Text", card, {0.05f, 0.88f, 0.95f, 0.97f}, _texts.title,
                  {.size = 36.0f, .color = UiPalette::Danger, .bold = true});
        Ui::Label(
            "Text", card, {0.06f, 0.42f, 0.94f, 0.86f},
            std::string(_texts.warning) + Erased + _texts.account + HowToConfirm,
            {.size = 28.0f, .color = UiPalette::TextSecondary, .alignment = Alignment::TopLeft, .smallest = 20.0f});
        _input = Kit::Input("ConfirmInput", card, {0.12f, 0.28f, 0.88f, 0.38f}, "请输入：我确认", LongestInput);
        _status = Ui::Label("Status", card, {0.08f, 0.2f, 0.92f, 0.27f}, "",
                            {.size = 26.0f, .color = UiPalette::Warning, .smallest = 18.0f});
        _cancel =
            GameButton::Create("Btn_取消", card, {0.08f, 0.05f, 0.42f, 0.16f}, "取消",
                               {.fill = UiPalette::P03, .label = {.size = 28.0f, .bold = true}, .isClosing = true},
                               [this] { Node().Destroy(); });
        _confirm = GameButton::Create("Btn_确认清空", card, {0.58f, 0.05f, 0.92f, 0.16f}, "确认清空",
                                      {.fill = UiPalette::Danger, .label = {.size = 28.0f, .bold = true}},
                                      [this] { Confirm(); });
    }

private:
    void Tell(const std::string& message, Color color) {
        _status->SetText(message);
        _status->SetColor(color);
    }
    void SetInteractable(bool isInteractable) {
        _input->SetInteractable(isInteractable);
        _cancel->SetInteractable(isInteractable);
        _confirm->SetInteractable(isInteractable);
    }

    void Confirm() {
        // Trimmed first, so blanks around the phrase don't count, but one inside it does: "我 确认"
        // is turned down.
        if (Text::Trim(_input->Text()) == RequiredPhrase) Start(RunReset());
        else Tell("输入不正确。请完整输入「我确认」（不要多字或空格）。", UiPalette::Danger);
    }

    Routine RunReset() {
        // Locked before the first wait: a second click can't ask for another reset, and cancelling
        // can't remove the dialog while this routine still uses its fields.
        SetInteractable(false);
        Tell(_texts.busy, UiPalette::TextSecondary);
        // The sync carries this out between its other work, so it may wait for a running exchange
        // or upload. If the sync isn't serving yet, the result is there at once, with IsErased
        // false.
        const Pending<QuorCloudSaveSync::ResetResult> pending = QuorCloudSaveSync::ResetProgressIncludingCloudAsync();
        co_await Until(pending);
        const QuorCloudSaveSync::ResetResult& result = pending.Result();
        if (!result.IsErased) {
            Tell(result.Message, UiPalette::Danger);
            SetInteractable(true);
            co_return;
        }
        // Erased but not uploaded is a warning, not a failure: the progress on this device is
        // gone, so there is nothing to try again here and the controls stay locked.
        Tell(result.Message + "\n即将返回主菜单…", result.IsUploaded ? UiPalette::Success : UiPalette::Warning);
        co_await RealSeconds(TimeToRead);
        using namespace PlatformStatusToast;
        if (result.IsUploaded) ShowInMenu(result.Message, GoodNewsSeconds, GoodNews);
        else ShowInMenu(result.Message, BadNewsSeconds, BadNews);
        Scenes::Load("MainMenu");
    }

    const Texts& _texts = StorePlatform::Current().KeepsArchivesElsewhere() ? WithCloud : DeviceOnly;
    Ref<TextField> _input;
    Ref<UiText> _status;
    Ref<Button> _cancel, _confirm;
};

}  // namespace

void ProgressResetConfirmOverlay::Show() {
    // The node's name marks the open dialog, so a second call changes nothing and typed text is
    // kept.
    if (Scene::FindNode(DialogName)) return;
    Image& overlay = Kit::Modal(DialogName, CanvasOrders::ProgressReset, UiPalette::P07.WithAlpha(0.88f));
    overlay.Node().Add<ResetDialog>().Build(overlay);
}
