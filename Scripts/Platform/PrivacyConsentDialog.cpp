/*
 * Builds the consent dialog: a summary, two buttons that open the legal texts and leave the dialog
 * open, and two that decide. Declining logs and quits; accepting stores the consent, closes the
 * dialog and calls the caller back. The overlay survives scene changes, so loading another scene
 * doesn't take the question away.
 */
#include "Platform/PrivacyConsentDialog.h"

#include "Engine/App/Application.h"
#include "Engine/Base/Log.h"
#include "Engine/UI/Pointer.h"
#include "Platform/PrivacyConsentStore.h"
#include "Platform/QuorSettings.h"
#include "UI/CanvasOrders.h"
#include "UI/GameButton.h"
#include "UI/Kit.h"

namespace {

// Starts with a slash, so webServiceBaseAddress is expected to end without one.
constexpr const char* LegalPagePath = "/doc/legal/public/index.html";
constexpr const char* Summary =
    "欢迎使用「字阵奇旅：烬灯秘匣」，运营者为北京澄岚科技有限公司。\n\n"
    "【适龄提示：12+】本游戏适合 12 周岁及以上用户。未满 12 "
    "周岁请勿使用；未成年人请在监护人指导下阅读协议并使用本游戏。\n\n"
    "使用本游戏前请阅读并同意《用户协议》与《隐私政策》。账号注册、实名认证与儿童保护适用 Wrenvo 平台规则；"
    "本游戏另有《用户协议》规范虚拟道具、广告与服务规则。为提供登录、云存档、防沉迷、更新、统计及广告"
    "（激励视频、加载页 Banner），我们将通过 Wrenvo SDK、WrenvoADN 等处理必要信息。试玩版不含真实货币充值。\n\n"
    "点击下方「用户协议」或「隐私政策」将打开官方网页查看完整条款。";

// The label also names the button's node.
Button& AddButton(Image& box, const std::string& label, const Ui::Place& place, Color fill,
                  std::function<void()> action) {
    return GameButton::Create(label, box, place, label, {.fill = fill, .label = {.size = 28.0f, .bold = true}},
                              std::move(action));
}

}  // namespace

void PrivacyConsentDialog::Show(const std::string& openId, std::function<void()> onAccepted) {
    Image& overlay = Kit::Modal("PrivacyConsentOverlay", CanvasOrders::PrivacyConsent, {0.0f, 0.0f, 0.0f, 0.75f});
    overlay.Node().KeepAcrossScenes();
    Image& box = Kit::Card("Box", overlay, {0.16f, 0.1f, 0.84f, 0.9f}, UiPalette::SurfacePanel);
    Ui::Label("Label", box, {0.05f, 0.9f, 0.95f, 0.98f}, "用户协议与隐私政策", {.size = 34.0f, .bold = true});
    Ui::Label("Body", box, {0.06f, 0.34f, 0.94f, 0.88f}, Summary,
              {.size = 30.0f, .alignment = Alignment::TopLeft, .smallest = 20.0f, .lineSpacing = 1.15f});

    AddButton(box, "用户协议", {0.06f, 0.22f, 0.48f, 0.31f}, UiPalette::SurfaceSelected,
              [] { OpenLegalDocument(LegalDoc::UserAgreement); });
    AddButton(box, "隐私政策", {0.52f, 0.22f, 0.94f, 0.31f}, UiPalette::SurfaceSelected,
              [] { OpenLegalDocument(LegalDoc::PrivacyPolicy); });
    // Stores nothing and doesn't close the dialog, which keeps covering the game until the
    // application has ended.
    AddButton(box, "不同意并退出", {0.06f, 0.05f, 0.48f, 0.16f}, UiPalette::SurfaceCard, [] {
        Log::Warning("[Platform] Privacy declined.");
        Application::Quit();
    });
    // The id is copied into the closure, since the caller's string may be gone when the player
    // presses the button. onAccepted is called without a test and must not be empty.
    const Button& accept = AddButton(box, "同意并继续", {0.52f, 0.05f, 0.94f, 0.16f}, UiPalette::Cta,
                                     [openId, onAccepted = std::move(onAccepted), dialog = Ref(overlay.Node())] {
                                         // Stored before onAccepted runs, so that whatever it
                                         // starts already finds the consent.
                                         PrivacyConsentStore::SetConsented(openId);
                                         dialog->Destroy();
                                         onAccepted();
                                     });
    // The selection starts on the button that continues, not on the one that quits.
    Pointers::Select(&accept.Node());
}

void PrivacyConsentDialog::OpenLegalDocument(LegalDoc doc) {
    // Both documents are chapters of one page, and the part after # picks the chapter. Values
    // other than UserAgreement lead to the privacy policy.
    const char* chapter = doc == LegalDoc::UserAgreement ? "#agreement" : "#privacy";
    Application::OpenAddress(BuildSettings::Instance().webServiceBaseAddress + LegalPagePath + chapter);
}
