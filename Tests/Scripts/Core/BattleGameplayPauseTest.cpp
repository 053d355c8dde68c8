/*
 * Sets and clears pause reasons and slow motion and compares the clock's scale after each step.
 * The reasons are bits of one mask shared by the whole process, so the test clears it at both
 * ends. A set bit stops the clock; without one the slow motion applies.
 */
#include <gtest/gtest.h>

#include "Core/BattleGameplayPause.h"
#include "Engine/Base/Log.h"
#include "Engine/Scene/Clock.h"

namespace {

namespace Pause = BattleGameplayPause;

TEST(GameplayPause, TheClockStopsForAnyReasonAndRunsSlowlyOtherwise) {
    Pause::ClearAll();
    Pause::Push(Pause::Backpack);
    Pause::Push(Pause::Backpack);
    Pause::SetSlowMo(0.01f);
    EXPECT_EQ(Clock::Scale(), 0.0f);
    EXPECT_TRUE(Pause::HasReason(Pause::UpgradePanel | Pause::Backpack));
    // One Pop undoes both Pushes, as a reason is a bit and not a counter.
    Pause::Pop(Pause::Backpack);
    EXPECT_FALSE(Pause::IsFrozen());
    // The requested 0.01 is raised to 0.05.
    EXPECT_FLOAT_EQ(Clock::Scale(), 0.05f);

    Clock::SetScale(0.7f);
    Pause::Pop(Pause::Shop);  // this reason wasn't set, but the call corrects the clock
    EXPECT_FLOAT_EQ(Clock::Scale(), 0.05f);

    Pause::Push(Pause::CombatHitStop);
    EXPECT_TRUE(Pause::IsCombatHitStopOnly());
    EXPECT_FALSE(Pause::ShouldAbortSkillAim());
    Pause::Push(Pause::Backpack);
    EXPECT_TRUE(Pause::ShouldAbortSkillAim());

    Log::Clear();
    Pause::ClearAll("test");
    EXPECT_TRUE(Log::Contains(Log::Level::Info, "[BattleGameplayPause] ClearAll mask=1032 reason=test"));
    EXPECT_EQ(Clock::Scale(), 1.0f);
    Log::Clear();
    Clock::SetScale(0.3f);
    // With no reason set, clearing still corrects the clock but logs nothing.
    Pause::ClearAll();
    EXPECT_EQ(Clock::Scale(), 1.0f);
    EXPECT_TRUE(Log::Entries().empty());
}

}  // namespace
