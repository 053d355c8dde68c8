/*
 * Decides what a finished run is worth, writes the outcome to the player's data, and works out the
 * text and sizes for showing it. The functions that write do nothing without a data service.
 * PayUnfinishedRun makes up for an interrupted run and passes through RecordCompletedRun if that
 * run had ended. For the reward text, FormatFragmentRewardText makes the bracketed groups and
 * WrapFragmentTokensKeepGroups breaks lines between them.
 */
#include "Battle/Hud/Windows/RunSettlementRules.h"

#include <algorithm>
#include <utility>

#include "Data/IDataService.h"
#include "Data/TutorialConfig.h"
#include "Engine/Base/Math.h"
#include "Engine/Base/Text.h"

namespace {

constexpr std::string_view Gap = "  ";   // between two groups on a line
constexpr float CharacterWidth = 0.82f;  // of the font size
constexpr float NarrowestPx = 8.0f;

// Groups in angle brackets stay whole, one without its closing bracket up to the text's end.
std::vector<std::string_view> ParseFragmentTokens(std::string_view body) {
    // Views into body, valid only as long as the caller's text.
    std::vector<std::string_view> tokens;
    while (true) {
        // With nothing but blanks left, the search gives npos; min turns that into the whole
        // length, which remove_prefix needs.
        body.remove_prefix(std::min(body.find_first_not_of("\t\n\r "), body.size()));
        if (body.empty()) return tokens;
        const bool isGroup = body.front() == '<';
        // A plain word also ends where a group opens: "a<b>" gives "a" and "<b>". Its first
        // character is neither blank nor a bracket, so each pass takes at least one character and
        // the loop ends.
        const size_t end = isGroup ? body.find('>') : body.find_first_of(" \n\r<");
        const size_t length = end == body.npos ? body.size() : isGroup ? end + 1 : end;
        tokens.push_back(body.substr(0, length));
        body.remove_prefix(length);
    }
}

}  // namespace

namespace RunSettlementRules {

bool IsZeroSettlement(double combatElapsedSec, int runDiamondsPicked, int extraRelicCount) {
    // Exactly 45 seconds still counts as too short. After 60 seconds, one diamond or one new relic
    // is enough.
    return combatElapsedSec <= ZeroSettlementSeconds || (runDiamondsPicked <= 0 && extraRelicCount <= 0);
}

int CountIdsBeyondPrep(const std::vector<int>& instanceIds, const std::set<int>& prepInstanceIds) {
    // Counts entries, not different ids: one listed twice counts twice.
    return static_cast<int>(std::ranges::count_if(instanceIds, [&](int id) { return !prepInstanceIds.contains(id); }));
}

void RestoreDiamondBalance(IDataService* data, int diamondAtCombatStart) {
    if (!data) return;
    PlayerData& player = data->GetOrCreatePlayerData();
    player.Diamond = std::max(0, diamondAtCombatStart);
    data->UpdatePlayerData(player);
}

void RecordCompletedRun(IDataService* data) {
    if (!data) return;
    PlayerData& player = data->GetOrCreatePlayerData();
    // A negative count starts again from 0, and the highest possible one stays instead of wrapping
    // round.
    player.TotalRuns = Math::AddSaturated(std::max(player.TotalRuns, 0), 1);
    data->UpdatePlayerData(player);
}

void PayUnfinishedRun(IDataService* data) {
    if (!data) return;
    data->SaveTogether([data] {
        PlayerData& player = data->GetOrCreatePlayerData();
        // Empties the record while reading it, so that a second call finds nothing left to pay.
        const UnfinishedRun run = std::exchange(player.Unfinished, {});
        if (run.Diamonds > 0) {
            player.Diamond = Math::AddSaturated(player.Diamond, run.Diamonds);
            data->UpdatePlayerData(player);
        }
        for (const auto& [itemId, left] : run.Items) data->AddMetaInventoryCount(itemId, std::max(left, 0));
        for (const auto& [key, count] : run.Fragments) {
            if (count > 0 && !key.empty()) data->AddRelicFragments(key, count);
        }
        // What was found is paid in either case; only a run that had ended counts as completed and
        // finishes the teaching.
        if (!run.HasEnded) return;
        RecordCompletedRun(data);
        TutorialConfig::MarkInRunTeachCompleted();
    });
}

bool IsFragmentPreviewOnly(bool victory, bool isTutorial, bool disableContinueExplore, bool zeroSettlement) {
    return victory && !isTutorial && !disableContinueExplore && !zeroSettlement;
}

// --- Fragments ---

std::string FormatFragmentRewardText(const std::vector<RelicFragmentSettleLine>& lines) {
    struct Reward {
        std::string name;
        int fragments;
    };
    std::vector<Reward> rewards;
    for (const RelicFragmentSettleLine& line : lines) {
        const std::string& name = line.English.empty() ? line.RelicKey : line.English;
        if (line.Fragments <= 0 || name.empty()) continue;
        // Ignores case and keeps the first spelling and place: "Apple" with 2 and "apple" with 3
        // become "<Apple碎片 x5>".
        const auto known = std::ranges::find_if(
            rewards, [&name](const Reward& reward) { return Text::EqualsIgnoringCase(reward.name, name); });
        if (known == rewards.end()) rewards.push_back({name, line.Fragments});
        else known->fragments += line.Fragments;
    }

    std::string text;
    for (const auto& [name, fragments] : rewards) {
        if (!text.empty()) text += Gap;
        text += "<" + name + "碎片 x" + std::to_string(fragments) + ">";
    }
    return text;
}

std::string WrapFragmentTokensKeepGroups(std::string_view body, float fontSize, float textWidthPx) {
    // At font size 28 a character takes 22.96 px, so 800 px hold 34. The lower bound keeps a tiny
    // font from dividing by almost nothing.
    const float characters = textWidthPx / std::max(NarrowestPx, CharacterWidth * fontSize);
    const auto lineLength = static_cast<size_t>(std::max(1, Math::FloorToInt(characters)));
    std::string wrapped;
    size_t length = 0;  // of the present line
    for (const std::string_view token : ParseFragmentTokens(body)) {
        const size_t tokenLength = Text::Length16(token);
        // With 34 characters, two groups of 12 fit (12 + 2 + 12 = 26), a third would make 40 and
        // starts a new line. A group longer than a line gets one for itself.
        if (length > 0 && length + Gap.size() + tokenLength > lineLength) {
            wrapped += '\n';
            length = 0;
        } else if (length > 0) {
            wrapped += Gap;
            length += Gap.size();
        }
        wrapped += token;
        length += tokenLength;
    }
    return wrapped.empty() ? std::string(body) : wrapped;
}

float FragmentRewardPreferredHeight(float preferredTextHeight) {
    // A text 100 px high gets the minimum of 216, one of 200 gets 240.
    return std::max(std::max(0.0f, preferredTextHeight) + FragmentRewardVerticalPaddingPx, FragmentRewardMinRowPx);
}

// --- Scrolling ---

bool ShouldAutoScrollSettlement(float contentHeight, float viewportHeight) {
    return contentHeight - viewportHeight >= SettlementAutoScrollMinOverflowPx;
}

float SettlementAutoScrollDurationSeconds(float overflowPx) {
    // An overflow of 520 px takes 10 seconds. The result is never 0, so it can be divided by.
    return std::max(overflowPx / SettlementAutoScrollPixelsPerSecond, 0.01f);
}

float SettlementAutoScrollNormalized(float t01) { return 1.0f - Math::Clamp01(t01); }

}  // namespace RunSettlementRules
