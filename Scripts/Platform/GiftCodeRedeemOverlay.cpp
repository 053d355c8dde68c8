/*
 * Builds the dialog for gift codes and passes what was typed to GiftCodeCatalog::TryRedeem. The
 * redeem button is off from the click until the answer, which fills the status line and turns the
 * button on again. The answer can come after the dialog was closed, so the callback holds
 * references that it can test.
 */
#include "Platform/GiftCodeRedeemOverlay.h"

#include "Engine/Base/Text.h"
#include "Engine/Scene/SceneNode.h"
#include "Platform/GiftCodeCatalog.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"
#include "UI/UiAudio.h"

namespace {

constexpr const char* DialogName = "GiftCodeRedeemOverlay";
constexpr int LongestCode = 48;

// Returning 0 drops the character. Spaces may be typed because Normalize removes them later, while
// '-' and '_' stay part of the code.
char32_t ValidateGiftCodeChar(const std::string&, int, char32_t added) {
    const bool isAccepted = Text::IsLetterOrDigit(added) || added == ' ' || added == '-' || added == '_';
    return isAccepted ? added : 0;
}

}  // namespace

void GiftCodeRedeemOverlay::Show() {
    using GiftCodeCatalog::RedeemResult;
    // The node's name tells whether the dialog is open, so a second call doesn't stack another one
    // on top.
    if (Scene::FindNode(DialogName)) return;
    Image& overlay = Kit::Modal(DialogName, CanvasOrders::GiftCode, UiPalette::P07.WithAlpha(0.88f));
    Image& card = Kit::Card("Card", overlay, {0.18f, 0.28f, 0.82f, 0.78f}, UiPalette::SurfaceMain);
    Ui::Label("Text", card, {0.05f, 0.82f, 0.95f, 0.96f}, "礼包码兑换",
              {.size = 36.0f, .color = UiPalette::Warning, .bold = true});
    Ui::Label("Text", card, {0.06f, 0.66f, 0.94f, 0.8f},
              "请用英文键盘输入礼包码（仅字母/数字/空格），再点「确定兑换」。\n每个礼包码每个账号仅可兑换一次。",
              {.size = 26.0f, .color = UiPalette::TextSecondary, .alignment = Alignment::TopLeft, .smallest = 18.0f});
    TextField& input = Kit::Input("CodeInput", card, {0.08f, 0.42f, 0.92f, 0.58f}, "例如：tovamerlin 666", LongestCode);
    input.SetFilter(ValidateGiftCodeChar);
    UiText& status = Ui::Label("Status", card, {0.08f, 0.26f, 0.92f, 0.4f}, "",
                               {.size = 26.0f, .color = UiPalette::TextSecondary, .smallest = 18.0f});

    const Ui::LabelLook label{.size = 28.0f, .bold = true};
    GameButton::Create("Btn_取消", card, {0.08f, 0.06f, 0.42f, 0.2f}, "取消",
                       {.fill = UiPalette::P03, .label = label, .isClosing = true},
                       [dialog = Ref(overlay.Node())] { dialog->Destroy(); });
    Button& redeem = GameButton::Create("Btn_确定兑换", card, {0.58f, 0.06f, 0.92f, 0.2f}, "确定兑换",
                                        {.fill = UiPalette::SuccessPressed, .label = label});
    redeem.Clicked().Add([input = Ref(input), status = Ref(status), redeem = Ref(redeem)] {
        // Has to come before TryRedeem, which can answer inside the call, for example on empty
        // input. Turned off afterwards, the button would stay off.
        redeem->SetInteractable(false);
        status->SetText("");  // it told about the last code
        GiftCodeCatalog::TryRedeem(input->Text(), [=](RedeemResult result, const std::string& message) {
            // The status line stands for the whole dialog here: the input and the button sit on
            // the same card and go with it.
            if (!status) return;  // closed meanwhile
            const bool isPaid = result == RedeemResult::Success;
            status->SetText(message);
            status->SetColor(isPaid ? UiPalette::Success : UiPalette::Danger);
            redeem->SetInteractable(true);
            UiAudio::Play(UiAudio::Kind::Click);
            // After a failure the text stays, so that the player can correct a typing error.
            if (isPaid) input->SetText("");
        });
    });
    input.Activate();
}
