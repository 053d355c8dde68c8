/*
 * Runs the freeze watchdog on a simulated clock, with scene frames of a fixed length in place of
 * real waiting. The tests change the clock's scale and the pause reasons, let frames pass and then
 * read the scale or the session log. The world and the pause reasons are cleared before and after
 * each test, because they are shared by the whole process.
 */
#include "Core/FreezeWatchdog.h"

#include <gmock/gmock.h>

#include "Core/BattleGameplayPause.h"
#include "Core/DebugSessionLog.h"
#include "Engine/Base/Files.h"
#include "Tests/Support/SceneFrame.h"

namespace {

using testing::Contains;
using testing::HasSubstr;

class FreezeWatchdogTest : public testing::Test {
protected:
    void SetUp() override {
        World::Reset();
        BattleGameplayPause::ClearAll();
        Files::Delete(Files::Join(Folders::PersistentData(), "logs"));
        FreezeWatchdog::Ensure();
        // The second call must not add a second watchdog, which would double the heartbeats
        // counted below.
        FreezeWatchdog::Ensure();
    }
    void TearDown() override {
        BattleGameplayPause::ClearAll();
        World::Reset();
    }
    static void Pass(int frames, double each) {
        for (int i = 0; i < frames; ++i) SceneFrame(each);
    }
};

TEST_F(FreezeWatchdogTest, RestartsOnlyAClockThatStandsStillWithoutAReason) {
    const struct {
        float scale;
        uint32_t reason;
        bool heals;
    } cases[] = {{0.0f, BattleGameplayPause::None, true},
                 {0.0f, BattleGameplayPause::Backpack, false},
                 {0.05f, BattleGameplayPause::None, false},
                 {0.0f, BattleGameplayPause::None, true}};
    for (const auto& stopped : cases) {
        BattleGameplayPause::ClearAll();
        Pass(1, 0.25);
        BattleGameplayPause::Push(stopped.reason);
        Clock::SetScale(stopped.scale);
        Pass(6, 0.25);  // the first of these frames notices it, so 1.25 s have passed since
        EXPECT_EQ(Clock::Scale(), stopped.scale);
        // The seventh frame makes it 1.5 s, and by then the clock must run again.
        Pass(1, 0.25);
        EXPECT_EQ(Clock::Scale(), stopped.heals ? 1.0f : stopped.scale) << stopped.reason;
    }
}

TEST_F(FreezeWatchdogTest, WritesAHeartbeatEverySecond) {
    Pass(12, 0.2);
    const auto records = Files::ReadLines(DebugSessionLog::PrimaryLogFile()).value();
    // The first frame beats at 0.2 s, then 1.2 s and 2.2 s follow, and the 12 frames end at 2.4 s.
    EXPECT_EQ(std::ranges::count_if(records, [](const std::string& r) { return r.find("heartbeat") != r.npos; }), 3);
    EXPECT_THAT(records,
                Contains(HasSubstr(R"("data":{"scene":"","unscaled":0.2,"timeScale":1.00,"pauseMask":0,"frame":1})")));
}

}  // namespace
