// What counts when a run ends, and how the settlement window lists its rewards: the battle decides by these rules, the
// window lays out its rows by these numbers. Heights and widths are pixels of the reference resolution.
#pragma once

#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "Battle/Hud/Windows/RunRelicFragmentSettlement.h"

class IDataService;

namespace RunSettlementRules {

// --- Whether the run counts ---

inline constexpr double ZeroSettlementSeconds = 45.0;

// Too short, or nothing found: such a run pays nothing and isn't counted, and the diamonds go back to what they were
// when combat began.
bool IsZeroSettlement(double combatElapsedSec, int runDiamondsPicked, int extraRelicCount);
// How many of these relics (RunRelicItem's InstanceId) were not brought into the run.
int CountIdsBeyondPrep(const std::vector<int>& instanceIds, const std::set<int>& prepInstanceIds);

void RestoreDiamondBalance(IDataService* data, int diamondAtCombatStart);
void RecordCompletedRun(IDataService* data);
// What the last run owes when it didn't begin, or when the program ended in the middle of it.
void PayUnfinishedRun(IDataService* data);

// --- The window ---

inline constexpr const char* WindowTitle = "本局结算";
inline constexpr const char* ZeroSettlementBody = "本局未能产生结算数据";

// After a victory the player may go on exploring: the fragments shown are what leaving now would pay.
bool IsFragmentPreviewOnly(bool victory, bool isTutorial, bool disableContinueExplore, bool zeroSettlement);

inline constexpr float RewardRowHeightPx = 72.0f;
inline constexpr float RewardIconAnchorMinX = 0.02f, RewardIconAnchorMaxX = 0.12f;
inline constexpr float RewardIconAnchorMinY = 0.12f, RewardIconAnchorMaxY = 0.88f;
inline constexpr float RewardTextAnchorMinX = 0.14f, RewardTextAnchorMaxX = 0.96f;
inline constexpr float RewardIconHeightPx = RewardRowHeightPx * (RewardIconAnchorMaxY - RewardIconAnchorMinY);
inline constexpr float RewardIconTopInsetPx = RewardRowHeightPx * RewardIconAnchorMinY;

// --- The row of fragments, as high as its text needs ---

inline constexpr float FragmentRewardMinMulOfDiamondRow = 3.0f;
inline constexpr float FragmentRewardMinRowPx = RewardRowHeightPx * FragmentRewardMinMulOfDiamondRow;
inline constexpr float FragmentRewardVerticalPaddingPx = 40.0f;
inline constexpr float FragmentRewardFontSize = 28.0f;
inline constexpr float FragmentRewardTextAnchorMinX = 0.14f, FragmentRewardTextAnchorMaxX = 0.96f;
inline constexpr float FragmentRewardTextInnerPadPx = 12.0f;

// "<apple碎片 x5>  <book碎片 x1>": each word once, in order of appearance.
std::string FormatFragmentRewardText(const std::vector<RelicFragmentSettleLine>& lines);
// Breaks lines only between whole "<…>" groups.
std::string WrapFragmentTokensKeepGroups(std::string_view body, float fontSize, float textWidthPx);
float FragmentRewardPreferredHeight(float preferredTextHeight);

// --- A list that is too long scrolls by itself ---

inline constexpr bool SettlementListInertia = false;
inline constexpr float SettlementAutoScrollPixelsPerSecond = 52.0f;
inline constexpr float SettlementAutoScrollMinOverflowPx = 24.0f;

bool ShouldAutoScrollSettlement(float contentHeight, float viewportHeight);
float SettlementAutoScrollDurationSeconds(float overflowPx);
float SettlementAutoScrollNormalized(float t01);  // 1 = top, 0 = bottom

}  // namespace RunSettlementRules
