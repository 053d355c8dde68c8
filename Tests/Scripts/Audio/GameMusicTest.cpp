/*
 * Drives the music player through its phases in simulated time and looks at the sources on its
 * node: which of them play, which clip they hold and how loud they are. Start builds a fresh world
 * with a chosen set of tracks, and Pass moves the audio and the scene on in steps of 0.05 s. A
 * change of phase fades the old track into the new one for about 1.2 s, so two sources can play at
 * once, and the tests wait that long before they expect a single track.
 */
#include "Audio/GameMusic.h"

#include <gmock/gmock.h>

#include "Audio/AudioSettings.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Preferences.h"
#include "Engine/Base/Random.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/World.h"
#include "Tests/Support/TestSounds.h"

namespace {

using Phase = GameMusic::Phase;
using testing::Contains;

// Without a sound device, time passes for music with the frames, so an hour of it takes a moment.
class GameMusicTest : public testing::Test {
protected:
    static constexpr double FrameTime = 0.05;

    // Each test begins with the full set of tracks. One that needs gaps calls Start again, which
    // throws this world away.
    GameMusicTest() { Start({}); }
    ~GameMusicTest() override {
        World::Reset();
        // The pause belongs to the audio and not to the world, and the long test may end in the
        // middle of one.
        Audio::SetPaused(false);
        Resources::Reset();
        Preferences::DeleteAll();
        Files::Delete(Root());
    }
    static std::string Root() { return Folders::TemporaryCache() + "/music"; }

    // Combat tracks last 20, 30 and 40 seconds, all others 25.
    void Start(const std::vector<std::string>& missing) {
        World::Reset();
        // Tracks of an earlier Start would otherwise fill the gaps that the test asks for.
        Files::Delete(Root());
        const std::pair<const char*, int> tracks[] = {{"bgm_menu", 25},  {"bgm_loadout", 25}, {"combat_01", 20},
                                                      {"combat_02", 30}, {"combat_03", 40},   {"boss_01", 25},
                                                      {"boss_02", 25}};
        for (const auto& [name, seconds] : tracks) {
            const std::string path = Root() + "/Audio/" + name + ".wav";
            if (std::ranges::find(missing, name) != missing.end()) continue;
            // One byte per sample at 1000 Hz keeps the 190 seconds of music at about 190 KB per
            // channel, since they are written anew for every Start.
            TestSounds::Write(path, static_cast<float>(seconds), 0.5f, SF_FORMAT_WAV | SF_FORMAT_PCM_U8, 1000);
        }
        Resources::Reset();
        Resources::Start(Root());
        Log::Clear();
        Audio::ClearHistory();
        _music = &SceneNode::Create("GameMusic").Add<GameMusic>();
    }

    static void Pass(double seconds) {
        // Rounds, because a quotient such as 0.6 / 0.05 can fall just short of 12, and cutting it
        // off would lose a frame.
        for (int i = Math::RoundToInt(static_cast<float>(seconds / FrameTime)); i > 0; --i) {
            World::BeginFrame(FrameTime);
            Audio::Update();  // first, so that no track ends between the frame and the look at it
            World::RunFrame();
            World::EndFrame();
        }
    }

    std::vector<const AudioSource*> Playing() const {
        std::vector<const AudioSource*> playing;
        for (const AudioSource* source : _music->Node().GetAll<AudioSource>()) {
            if (source->IsPlaying()) playing.push_back(source);
        }
        return playing;
    }
    // The name of the only track that plays, or how many play.
    std::string Track() const {
        const auto playing = Playing();
        return playing.size() == 1 ? playing[0]->Clip()->Name() : std::to_string(playing.size()) + " tracks";
    }
    // During a fade this is the volume of just one of the two sources, so it says something only
    // when a single track plays.
    float Volume() const { return Playing().empty() ? 0.0f : Playing()[0]->Volume(); }

    GameMusic* _music = nullptr;
};

// The first track of a process starts without a fade.
TEST_F(GameMusicTest, CombatTracksPlayInTurn) {
    _music->EnterCombat();
    EXPECT_EQ(Volume(), 0.5f) << "heard at once";
    AudioSettings::SetMusicVolumePercent(80);
    EXPECT_EQ(Volume(), 0.8f);

    std::vector<std::string> order;
    // One round of the three tracks takes 90 s, so 200 s hold two rounds and the start of a third.
    // If two tracks overlapped at a look, "2 tracks" would enter the list and fail the check
    // below.
    for (int second = 0; second < 200; ++second) {
        if (order.empty() || order.back() != Track()) order.push_back(Track());
        Pass(1.0);
    }
    ASSERT_GE(order.size(), 6u);
    for (size_t i = 1; i < order.size(); ++i) {
        // 1 is followed by 2, 2 by 3, and 3 % 3 + 1 leads back to 1. The test works from whichever
        // track comes first.
        const int expected = (order[i - 1].back() - '0') % 3 + 1;
        EXPECT_EQ(order[i], "combat_0" + std::to_string(expected));
    }
    EXPECT_EQ(Volume(), 0.8f);
}

TEST_F(GameMusicTest, PhasesFadeIntoEachOther) {
    _music->EnterNonCombat();
    const std::string menu = Track();
    _music->EnterNonCombat();
    EXPECT_EQ(Audio::History().size(), 1u) << "already heard";

    _music->EnterCombat();
    EXPECT_EQ(Playing().size(), 2u);
    Pass(0.6);
    AudioSettings::SetMusicVolumePercent(100);
    // The shares of both tracks add up to the volume from before the change, halfway about 0.25 +
    // 0.25.
    float sum = 0.0f;
    for (const AudioSource* source : Playing()) sum += source->Volume();
    EXPECT_NEAR(sum, 0.5f, 0.05f) << "a new volume waits for the end of the fade";
    Pass(0.6);
    EXPECT_EQ(Volume(), 1.0f);
    const std::string combat = Track();

    _music->EnterBossEncounter();
    // Longer than the 25 s of a boss track, so the music must have been repeated or followed by
    // another boss track.
    Pass(40.0);
    EXPECT_THAT(Track(), testing::StartsWith("boss_"));
    _music->ExitBossEncounter();
    Pass(1.2);
    EXPECT_EQ(Track(), combat) << "the boss only interrupted it";

    _music->EnterNonCombat();
    Pass(2.0);
    AudioSettings::SetMusicVolumePercent(0);
    const size_t before = Audio::History().size();
    _music->EnterNonCombat();
    EXPECT_EQ(Audio::History().size(), before + 1) << "silent music may as well begin anew";
    // Leaving a boss fight that isn't going on must not change the phase.
    _music->ExitBossEncounter();
    EXPECT_EQ(_music->CurrentPhase(), Phase::NonCombat);
}

// A combat track doesn't loop, so it can end while the next music fades in.
TEST_F(GameMusicTest, AFadeGoesOnWhenTheOldTrackEnds) {
    _music->EnterCombat();
    // Turns the number in the name into the length: 1 gives 20 s, 2 gives 30 and 3 gives 40.
    const int length = 10 + 10 * (Track().back() - '0');
    // Half a second is left, less than the fade needs, so the old track ends in the middle of it.
    Pass(length - 0.5);
    _music->EnterBossEncounter();
    Pass(0.8);
    const std::string boss = Track();
    ASSERT_THAT(boss, testing::StartsWith("boss_"));
    const size_t started = Audio::History().size();
    // Comes 0.8 s into the fade, when the old track is over but the new one isn't at full volume.
    // It must not start the boss music again.
    _music->EnterBossEncounter();
    Pass(1.0);
    EXPECT_EQ(Track(), boss);
    EXPECT_EQ(Audio::History().size(), started);
}

TEST_F(GameMusicTest, WithAMissingTrackTheCurrentOneGoesOn) {
    // The first combat track may be the missing one, which plays nothing, so combat is entered
    // until something is heard.
    Start({"boss_01", "boss_02", "combat_02"});
    while (Playing().empty()) _music->EnterCombat();
    const std::string before = Track();
    _music->EnterBossEncounter();
    EXPECT_EQ(_music->CurrentPhase(), Phase::Boss);
    // The tracks that remain last 20 and 40 s, so the current one has to be repeated to be heard
    // after 100 s.
    Pass(100.0);
    EXPECT_EQ(Track(), before) << "a boss fight is long";
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[BGM] clip missing | Audio/boss_0"));

    _music->ExitBossEncounter();
    std::vector<std::string> heard;
    // Long enough for both remaining tracks in turn, 60 s together. The gap of combat_02 must not
    // end the round.
    for (int i = 0; i < 100; ++i) {
        Pass(1.0);
        heard.push_back(Track());
    }
    EXPECT_THAT(heard, Contains("combat_01"));
    EXPECT_THAT(heard, Contains("combat_03"));
}

// An hour of random phases, pauses and volumes. There is never more than one frame of silence, which a missing track
// causes, and after each fade exactly one track plays: one of the phase, at the player's volume.
TEST_F(GameMusicTest, InAnHourOfPlayTheRightTrackIsAlwaysHeard) {
    Start({"boss_01", "combat_02"});
    // A fixed seed makes a failure come back at the same frame.
    Random::Seed(7);
    _music->EnterNonCombat();
    double sinceChange = 0.0, pausedFor = 0.0;
    bool isMissing = false;
    int silentFrames = 0;
    for (int frame = 0; frame < 3600 / FrameTime; ++frame) {
        Pass(FrameTime);
        sinceChange += FrameTime;
        silentFrames = Playing().empty() ? silentFrames + 1 : 0;
        ASSERT_LE(silentFrames, 1) << "at frame " << frame;
        if (Audio::IsPaused()) {
            pausedFor += FrameTime;
            // Fades stand still in a pause, so the time to settle is counted from its end.
            sinceChange = 0.0;
            if (pausedFor > 60.0) Audio::SetPaused(false), pausedFor = 0.0;
        }
        // A little more than the fade takes. Before that two tracks may play, and their volumes
        // are still moving.
        if (sinceChange > 1.3 && silentFrames == 0) {
            const Phase phase = _music->CurrentPhase();
            const char* prefix = phase == Phase::NonCombat ? "bgm_" : phase == Phase::Combat ? "combat_" : "boss_";
            // With a missing track the music of an earlier phase goes on, and the empty prefix
            // accepts it.
            ASSERT_THAT(Track(), testing::StartsWith(isMissing ? "" : prefix)) << "at frame " << frame;
            ASSERT_EQ(Volume(), AudioSettings::MusicVolumeMultiplier());
        }
        // One change in 200 frames, so about every 10 s and some 360 in the hour.
        if (!Random::Chance(0.005f)) continue;
        sinceChange = 0.0;
        const Phase before = _music->CurrentPhase();
        Log::Clear();
        switch (Random::Range(0, 6)) {
            case 0: _music->EnterNonCombat(); break;
            case 1: _music->EnterCombat(); break;
            case 2: _music->EnterBossEncounter(); break;
            case 3: _music->ExitBossEncounter(); break;
            case 4: Audio::SetPaused(true); break;
            default: AudioSettings::SetMusicVolumePercent(Random::Range(1, 101));
        }
        // A call that keeps the phase says nothing new about its track, so the last answer stays.
        // The log was cleared above, so a warning found here comes from this change.
        if (_music->CurrentPhase() != before) isMissing = Log::Contains(Log::Level::Warning, "clip missing");
    }
}

}  // namespace
