#include "Battle/Hud/TaskCard.h"

#include <fmt/format.h>

#include "Battle/Hud/BattleHud.h"
#include "Battle/Hud/HudLayout.h"
#include "Data/Words/WordEntry.h"
#include "Engine/Base/Text.h"
#include "UI/HudArt.h"
#include "UI/Kit.h"

namespace {

constexpr float Bottom = 0.755f, Top = 0.982f;
constexpr const char* Title = "任务卡片";

// Plain quotation marks stick to the characters on both of their sides. The spaces without width let a line end before and
// behind the quoted meaning: the card is narrow, and what has no room in one line makes all of its letters smaller.
constexpr const char* BeforeMeaning = "寻找意思为\u200B'<size=118%><color=#1D9FFF><b>";
constexpr const char* BehindMeaning = "</b></color></size>'\u200B的英文单词在倒计时结束前击败它，就能获得法宝！";

// Within a meaning lines end only behind these marks: 美国（缩写） is never torn.
std::string Unbroken(std::string_view meaning) {
    std::string parts = Kit::Escape(meaning);
    for (const std::string mark : {"；", "，"}) parts = Text::Replace(parts, mark, mark + "</nobr><nobr>");
    return "<nobr>" + parts + "</nobr>";
}

void AddSeparator(const char* name, Image& card, float bottom, float alpha) {
    Ui::Panel(name, card, {0.06f, bottom, 0.94f, bottom + 0.01f}, UiPalette::P12.WithAlpha(alpha)).SetHitTarget(false);
}

std::string FormatTime(float seconds) {
    return fmt::format("{:02}:{:02}", Math::ToInt(seconds / 60.0f), Math::ToInt(std::fmod(seconds, 60.0f)));
}

}  // namespace

void TaskCard::Build() {
    const auto place = [] {
        const HudLayout& layout = HudLayout::OfScreen();
        return Ui::Place(layout.taskCardLeft, Bottom, layout.taskCardRight, Top);
    };
    Image& card = Kit::LightBox("TaskPanel", *this, place(), UiPalette::SurfacePanel.WithAlpha(0.92f),
                                {.chamfer = 3, .border = 2});
    HudLayout::Follow(card.Rect(), place);
    _card = card;
    const Ui::LabelLook line{.size = 26.0f,
                             .color = UiPalette::Warning,
                             .alignment = Alignment::MiddleLeft,
                             .smallest = 20.0f,
                             .wrap = false,
                             .overflow = Overflow::Ellipsis};
    _title = HudText::Create("Title", card, {0.08f, 0.82f, 0.92f, 0.95f}, Title, line);
    AddSeparator("HeaderSep", card, 0.81f, 0.55f);
    _definition = HudText::Create("Definition", card, {0.06f, 0.33f, 0.94f, 0.79f}, "",
                                  {.size = 22.0f,
                                   .color = UiPalette::TextPrimary,
                                   .alignment = Alignment::TopLeft,
                                   .smallest = 16.0f,
                                   .overflow = Overflow::Ellipsis});
    AddSeparator("DefTimeSep", card, 0.3f, 0.45f);
    Ui::Picture("ClockIcon", card, {0.06f, 0.06f, 0.16f, 0.28f}, HudArt::GetClockIcon(20));
    _time = HudText::Create("Time", card, {0.2f, 0.06f, 0.94f, 0.28f}, "", line);
}

// Hidden during the settlement, which lists the words itself.
void TaskCard::OnFrame() { _card->Node().SetActive(!Hud().IsOpen(BattleGameplayPause::Settlement)); }

void TaskCard::Show(const HudTask& task) {
    _title->SetText(task.total < 2 ? Title : fmt::format("{} ({}/{})", Title, task.index + 1, task.total));
    _definition->SetText(BeforeMeaning + (task.word ? Unbroken(task.word->Definition) : "") + BehindMeaning);
    ShowTime(task.timeRemaining);
}

void TaskCard::ShowTime(float seconds) { _time->SetText(FormatTime(seconds)); }

void TaskCard::ShowFreeExploration() {
    _title->SetText("自由探索");
    _definition->SetText("所有任务已结束，继续探索或战斗吧！");
    _time->SetText("--:--");
}
