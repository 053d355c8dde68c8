// Volumes and brightness, which change while a slider moves, and buttons that concern the account.
#include <array>
#include <utility>

#include "Audio/AudioSettings.h"
#include "Audio/GameAudio.h"
#include "Core/VisualSettings.h"
#include "Data/TutorialConfig.h"
#include "Engine/UI/Slider.h"
#include "Meta/MainMenuController.h"
#include "Meta/MetaUi.h"
#include "Platform/GiftCodeRedeemOverlay.h"
#include "Platform/IStorePlatform.h"
#include "Platform/PrivacyConsentDialog.h"
#include "Platform/ProgressResetConfirmOverlay.h"
#include "Tutorial/TutorialGuideOverlay.h"
#include "UI/GameButton.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"
#include "UI/UiArt.h"

using namespace UiPalette;

namespace {

constexpr float SliderCardHeight = 122.0f, ActionCardHeight = 168.0f;
constexpr double PreviewGap = 0.1;  // seconds between two test sounds: a dragged slider changes with every frame

// What one slider card needs. Values are whole percentages, and plain function pointers allow the
// table below to be constexpr. A null preview means that the setting has no test sound.
struct Setting {
    const char *title, *description, *glyph;
    Color plate;
    int lowest, standard;
    int (*read)();
    void (*write)(int);
    void (*preview)() = nullptr;
};

// Stays silent at volume 0 or while there is no GameAudio.
void PreviewSound() {
    GameAudio* audio = GameAudio::Instance();
    if (audio && AudioSettings::SfxVolumePercent() > 0) audio->PlayUiClick();
}
void PreviewVoice() {
    GameAudio* audio = GameAudio::Instance();
    if (audio && AudioSettings::VoiceVolumePercent() > 0) audio->PlayWordPronunciation(1, "hello");
}

// The order here is the order of the cards and the index into _sliders and _values, which take
// their size from this table. Each slider ends at 100; brightness begins at 10, so its slider
// can't go down to 0.
constexpr std::array Settings = {
    Setting{"亮度", "调整屏幕亮度", "亮", SkillPlateControl, 10, 40, VisualSettings::BrightnessPercent,
            VisualSettings::SetBrightnessPercent},
    Setting{"音效音量", "游戏音效音量控制", "效", SkillPlateSingleTarget, 0, 50, AudioSettings::SfxVolumePercent,
            AudioSettings::SetSfxVolumePercent, PreviewSound},
    Setting{"语音音量", "单词读音与语音播放音量", "语", SkillPlateSummon, 0, 50, AudioSettings::VoiceVolumePercent,
            AudioSettings::SetVoiceVolumePercent, PreviewVoice},
    Setting{"音乐音量", "背景音乐音量控制", "乐", SkillPlateMobility, 0, 50, AudioSettings::MusicVolumePercent,
            AudioSettings::SetMusicVolumePercent},
};

// Nothing is reset until the player confirms. The menu is refreshed after the reset, so that it
// sees the new state.
void AskWhetherToTeachAgain() {
    TutorialGuideOverlay::Show({
        .title = "重置教学内容？",
        .body = "将立刻重播开场剧情，随后再走准备页与局内引导。\n\n掌握进度和钻石不会被清空。",
        .onContinue =
            [] {
                TutorialConfig::ResetTeachingContent();
                MainMenuController::RefreshAfterPlatformReady();
            },
        .confirmLabel = "确认重置",
        .onCancel = [] {},
        .sortingOrder = CanvasOrders::TeachReset,
    });
}

// Shows the table's settings as sliders, with cards for the account's actions below them. The
// values live behind each setting's read and write functions; sliders and figures only mirror them
// through Refresh.
class SettingsList : public Component {
public:
    void Build() {
        // Begins at 0.15 and not at BelowTitle's 0.06, because the bar with the panel's buttons
        // takes up 0.03 to 0.135.
        UiRect& list = MetaUi::CreateMetaScroll(*this, {0.02f, 0.15f, 0.98f, 0.82f});
        for (size_t i = 0; i < Settings.size(); ++i) AddSlider(list, i);
        AddAction(list, "GiftCode", "礼包码兑换", "输入礼包码领取钻石与局外消耗品；每个礼包码每个账号仅可兑换一次。",
                  Warning, "兑换", SuccessPressed, [] { GiftCodeRedeemOverlay::Show(); });
        AddAction(list, "ResetTeach", "重置教学内容", "重播开场剧情，并重走准备页与局内引导。不清空掌握、钻石、法宝。",
                  Warning, "重置", Warning, AskWhetherToTeachAgain);
        // Only the wording depends on this; the button opens the same confirmation either way.
        const bool hasCloud = StorePlatform::Current().KeepsArchivesElsewhere();
        AddAction(list, "ResetProgress", hasCloud ? "重置进度（含云存档）" : "重置进度",
                  hasCloud ? "清空已背单词、法宝品阶、钻石等本机与云端进度。需输入「我确认」。"
                           : "清空已背单词、法宝品阶、钻石等本机进度。需输入「我确认」。",
                  Danger, "重置", Danger, [] { ProgressResetConfirmOverlay::Show(); });
        // Must come after the loop: it goes through all sliders and figures, and the figures are
        // empty until then.
        Refresh();
    }
    // Writes the standards straight to the settings, 40 for brightness and 50 for the volumes, and
    // then brings the sliders into line. Needs Build to have run.
    void ResetAllDefaults() {
        for (const Setting& setting : Settings) setting.write(setting.standard);
        Refresh();
    }

    // Plays the waiting test sound once the gap is over. If one plays at 5.00 s, changes at 5.03
    // and 5.06 leave a single one waiting, which plays in the first frame from 5.10 on. So the
    // last change of a drag is still heard.
    void OnFrame() override {
        if (!_duePreview || Clock::RealNow() < _nextPreviewAt) return;
        _nextPreviewAt = Clock::RealNow() + PreviewGap;
        // Empties the field and then calls what was in it, so each request plays once.
        std::exchange(_duePreview, nullptr)();
    }

private:
    void AddSlider(UiRect& list, size_t index) {
        const Setting& setting = Settings[index];
        Image& card = Ui::Panel(std::string("SettingCard_") + setting.title, list, {}, SurfaceMain,
                                UiArt::Current().panelDarkFlat);
        Ui::Height(card, SliderCardHeight);
        Image& plate = Ui::Panel("IconPlate", card, {0.03f, 0.52f, 0.11f, 0.92f}, Color::White,
                                 GameButtonSprite::CreateBadge(setting.plate));
        plate.SetHitTarget(false);
        Ui::Label("Glyph", plate, {}, setting.glyph,
                  {.size = 22.0f, .color = GameButton::ContrastingLabelOn(setting.plate), .bold = true});
        Ui::Label("Title", card, {0.13f, 0.7f, 0.72f, 0.95f}, setting.title,
                  {.size = 24.0f, .color = TextPrimary, .alignment = Alignment::MiddleLeft, .bold = true});
        Ui::Label("Desc", card, {0.13f, 0.5f, 0.78f, 0.7f}, setting.description,
                  {.size = 18.0f, .color = TextSecondary, .alignment = Alignment::MiddleLeft});
        _values[index] =
            Ui::Label("Value", card, {0.8f, 0.56f, 0.97f, 0.95f}, "",
                      {.size = 32.0f, .color = ElementIce, .alignment = Alignment::MiddleRight, .bold = true});

        // The track is thin: this area around it takes touches as well.
        Image& area = Ui::Panel("Slider", card, {0.03f, 0.03f, 0.97f, 0.5f}, Color::White.WithAlpha(0.004f));
        Image& track = Ui::Panel("Track", area, {0.0f, 0.5f, 1.0f, 0.78f}, SurfaceDeep);
        // Track, fill and handle let touches through to the area, whose node carries the Slider.
        track.SetHitTarget(false);
        Image& fill = Ui::Panel("Fill", track, {}, Color::White, GameButtonSprite::CreateButton(Cta));
        fill.SetHitTarget(false);
        // 0.64 is the middle of the track, which reaches from 0.5 to 0.78 of the area.
        Image& handle = Ui::Panel("Handle", area, Ui::Place::At({0.0f, 0.64f}, {26.0f, 36.0f}), Color::White,
                                  GameButtonSprite::CreateButton(Warning));
        handle.SetHitTarget(false);
        for (const float share : {0.0f, 0.5f, 1.0f}) {
            // Marks both ends and the middle: 10, 55 and 100 for brightness, 0, 50 and 100 for a
            // volume.
            const int value = Math::RoundToInt(Math::Lerp(static_cast<float>(setting.lowest), 100.0f, share));
            Ui::Label("Mark_" + std::to_string(value), area, Ui::Place::At({share, 0.15f}, {60.0f, 18.0f}),
                      std::to_string(value), {.size = 16.0f, .color = TextSecondary});
        }
        auto& slider = area.Node().Add<Slider>();
        slider.SetTarget(&handle);
        slider.SetParts(&fill.Rect(), &handle.Rect());
        slider.SetRange(static_cast<float>(setting.lowest), 100.0f, true);
        // Holding the setting by reference is fine, as it is an element of the constexpr table and
        // not a local. Refresh sets the sliders again from within this handler, which relies on
        // SetValue not raising Changed endlessly for a value that is already there.
        slider.Changed().Add(this, [this, &setting](float value) {
            setting.write(Math::RoundToInt(value));
            Refresh();
            // Only notes the sound; OnFrame plays it. A setting without a preview stores null and
            // so drops one that was still waiting.
            _duePreview = setting.preview;
        });
        Kit::Reach(area, 10.0f);
        _sliders[index] = slider;
    }

    // The name goes into the node names, while the title is only shown. This lets the reset card
    // change its title without changing its nodes.
    static void AddAction(UiRect& list, const char* name, const char* title, const char* text, Color color,
                          const char* label, Color fill, std::function<void()> action) {
        Image& card = Ui::Panel(std::string("SettingCard_") + name, list, {}, Math::Lerp(SurfaceMain, color, 0.2f),
                                UiArt::Current().panelDarkFlat);
        Ui::Height(card, ActionCardHeight);
        Ui::Label("Title", card, {0.03f, 0.56f, 0.7f, 0.92f}, title,
                  {.size = 26.0f, .color = color, .alignment = Alignment::MiddleLeft, .bold = true});
        Ui::Label("Desc", card, {0.03f, 0.08f, 0.7f, 0.56f}, text,
                  {.size = 19.0f, .color = TextSecondary, .alignment = Alignment::TopLeft, .smallest = 14.0f});
        GameButton::Create(
            std::string("Btn_") + name, card, {0.74f, 0.16f, 0.97f, 0.84f}, label,
            {.fill = fill, .label = {.size = 24.0f, .color = GameButton::ContrastingLabelOn(fill), .bold = true}},
            std::move(action));
    }

    // Reads back what the settings now hold instead of trusting the slider, so a value that a
    // setter adjusts is shown as adjusted.
    void Refresh() {
        for (size_t i = 0; i < Settings.size(); ++i) {
            _sliders[i]->SetValue(static_cast<float>(Settings[i].read()));
            _values[i]->SetText(std::to_string(Settings[i].read()));
        }
    }

    std::array<Ref<Slider>, Settings.size()> _sliders;
    std::array<Ref<UiText>, Settings.size()> _values;
    // Null while no test sound is waiting.
    void (*_duePreview)() = nullptr;
    double _nextPreviewAt = 0.0;  // real time
};

}  // namespace

void MainMenuController::ShowGameSettingsPanel() {
    ClearContent();
    Image& panel = MetaUi::CreateFloatingMetaPanel("GameSettingsPanel", *_contentRoot, "游戏设置");
    auto& list = panel.Node().Add<SettingsList>();
    list.Build();
    UiRect& bar = Ui::Create("SettingsActionBar", panel, {0.02f, 0.03f, 0.98f, 0.135f});
    // The lambda keeps its own left edge and moves it on with each call. Buttons are 0.24 wide and
    // start at 0, 0.2533, 0.5066 and 0.7599, so the fourth ends at the bar's edge and a fifth
    // would lie outside.
    auto add = [&bar, left = 0.0f](const char* label, Color fill, std::function<void()> action) mutable {
        GameButton::Create(std::string("Btn_") + label, bar, {left, 0.0f, left + 0.24f, 1.0f}, label,
                           {.fill = fill, .label = {.size = 22.0f, .bold = true, .smallest = 15.0f}},
                           std::move(action));
        left += 0.2533f;
    };
    using PrivacyConsentDialog::LegalDoc;
    add("隐私政策", P10, [] { PrivacyConsentDialog::OpenLegalDocument(LegalDoc::PrivacyPolicy); });
    add("用户协议", P10, [] { PrivacyConsentDialog::OpenLegalDocument(LegalDoc::UserAgreement); });
    // The reference stays good because the list component and this button belong to the same
    // panel.
    add("重置默认值", P10, [&list] { list.ResetAllDefaults(); });
    // Only goes back to the home content: each change was already passed to its setting when the
    // slider moved.
    add("保存设置", Cta, [this] { ShowHomeContent(); });
}
