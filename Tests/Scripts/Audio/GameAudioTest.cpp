/*
 * Plays sounds through the game's audio service on a loopback device and checks them in two ways:
 * by the history of started clips with their gains, and by the loudness of what is rendered. The
 * fixture writes clips of one loudness under the names that the service asks for, so an expected
 * level is 0.1 times the gain. Effects enter the history at once, while spoken words are read on
 * another thread and need frames to pass. Heard empties the history, so each check sees only what
 * was started since the last one.
 */
#include "Audio/GameAudio.h"

#include <gmock/gmock.h>

#include <numeric>
#include <thread>

#include "Audio/AudioSettings.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Preferences.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/ProjectRoot.h"
#include "Tests/Support/SceneFrame.h"
#include "Tests/Support/TestSounds.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A few clips of 0.3 s and loudness 0.1, played at half volume.
class GameAudioTest : public testing::Test {
protected:
    GameAudioTest() {
        const std::string root = Folders::TemporaryCache() + "/effects";
        const std::string clips =
            "ui_click character_shoot hit_normal npc_shop_open relic_drop mana_empty weapon_m3_block "
            "weapon_fire_r1 weapon_fire_r2 weapon_fire_d weapon_fire_m2_01 weapon_fire_m2_02 "
            "weapon_fire_m2_03 weapon_hit_r1 weapon_hit_r4 weapon_hit_m2 weapon_hit_e weapon_hit_f "
            "weapon_loop_r4 weapon_loop_e weapon_explode_d monster_death_k_melee "
            "monster_death_b_ranged monster_death_a_melee ";
        for (const std::string& clip : Text::SplitClean(clips, " ")) {
            const std::string path = root + "/Audio/" + clip + ".wav";
            // Clips are written only where they are missing, and the destructor leaves them for
            // the next test. A new length or loudness here therefore doesn't reach files that are
            // already in the cache.
            if (!Files::Exists(path)) TestSounds::Write(path, 0.3f, 0.1f);
        }
        Resources::Start(root);
        Log::Clear();
        EXPECT_TRUE(Audio::StartLoopback());
        _audio = &SceneNode::Create("GameAudio").Add<GameAudio>();
        // Drops whatever is in the history so far, so that a test begins with an empty one.
        Heard();
    }
    ~GameAudioTest() override {
        // The scene goes first, so that the service is destroyed while the audio and the resources
        // still exist.
        World::Reset();
        Audio::Stop();
        Resources::Reset();
        // Volumes that a test has saved would otherwise change the gains that the next one
        // expects.
        Preferences::DeleteAll();
    }

    static void Frame(double seconds = 0.02) {
        SceneFrame(seconds);
        Audio::Update();
    }
    // The clips since the last call.
    static std::vector<std::string> Heard() {
        std::vector<std::string> clips;
        for (const Audio::Played& played : Audio::History()) clips.push_back(played.clip);
        Audio::ClearHistory();
        return clips;
    }

    // Belongs to its scene node: the pointer dangles once that node is destroyed or the world is
    // reset.
    GameAudio* _audio;
};

// The gains include the volume setting, which is 50 percent unless a test changes it. The loop of
// "e" has 0.26 here and would have 0.52 at full volume.
TEST_F(GameAudioTest, EverySoundHasItsVolumeAndAFallbackClip) {
    const struct {
        std::function<void(GameAudio&)> play;
        const char* clip;
        float gain;
    } cases[] = {
        {[](GameAudio& a) { a.PlayNpcShopOpen(); }, "npc_shop_open", 0.875f},
        {[](GameAudio& a) { a.PlayRelicDrop(); }, "relic_drop", 1.0f},
        {[](GameAudio& a) { a.PlayWeaponFire("r1"); }, "weapon_fire_r1", 0.5f},
        {[](GameAudio& a) { a.PlayWeaponFire("d"); }, "weapon_fire_d", 0.25f},
        {[](GameAudio& a) { a.PlayWeaponFire(""); }, "character_shoot", 0.5f},
        {[](GameAudio& a) { a.PlayWeaponFire("r3"); }, "character_shoot", 0.5f},
        {[](GameAudio& a) { a.PlayWeaponFire("m2"); }, "weapon_fire_m2_01", 0.31f},
        {[](GameAudio& a) { a.PlayWeaponHit("r1"); }, "weapon_hit_r1", 0.71f},
        {[](GameAudio& a) { a.PlayWeaponHit("r4"); }, "weapon_hit_r4", 0.2343f},
        {[](GameAudio& a) { a.PlayWeaponHit("m2"); }, "weapon_hit_m2", 1.1005f},
        {[](GameAudio& a) { a.PlayWeaponHit("m1"); }, "hit_normal", 0.71f},
        {[](GameAudio& a) { a.PlayWeaponExplode("d"); }, "weapon_explode_d", 0.71f},
        {[](GameAudio& a) { a.PlayWeaponExplode("r1"); }, "hit_normal", 0.71f},
        {[](GameAudio& a) { a.PlayWeaponM3Block(); }, "weapon_m3_block", 0.8165f},
        {[](GameAudio& a) { a.PlayCombatCritLayer(); }, "hit_normal", 0.7952f},
        {[](GameAudio& a) { a.PlayCombatKillShatter(); }, "hit_normal", 0.852f},
        {[](GameAudio& a) { a.StartWeaponLoop("e"); }, "weapon_loop_e", 0.26f},
    };
    // No frame passes between the cases, though four of them end up with hit_normal. A limit on
    // repeats that counted by clip instead of by sound would swallow some of them.
    for (const auto& sound : cases) {
        sound.play(*_audio);
        // Must stop the test on failure, because the next lines read the first entry.
        ASSERT_EQ(Audio::History().size(), 1u) << sound.clip;
        EXPECT_EQ(Audio::History()[0].clip, sound.clip);
        EXPECT_NEAR(Audio::History()[0].gain, sound.gain, 1e-4f) << sound.clip;
        Heard();
    }
    // An empty id keeps a hit silent, while the same id makes PlayWeaponFire fall back to
    // character_shoot.
    _audio->PlayWeaponHit("");
    _audio->PlaySkillSfx("ui_without_clip");
    _audio->PlayLevelUp();
    EXPECT_THAT(Heard(), IsEmpty());
}

// The gaps are counted in real time: they are the same in a paused game.
TEST_F(GameAudioTest, SoundsThatWouldRepeatTooFastAreLeftOut) {
    Clock::SetScale(0.0f);
    const struct {
        std::function<void(GameAudio&)> play;
        double gap;
    } cases[] = {
        {[](GameAudio& a) { a.PlayWeaponFire("r2"); }, 0.05},     {[](GameAudio& a) { a.PlayWeaponHit("r4"); }, 0.16},
        {[](GameAudio& a) { a.PlayWeaponHit("e"); }, 0.14},       {[](GameAudio& a) { a.PlayWeaponHit("f"); }, 0.14},
        {[](GameAudio& a) { a.PlayWeaponM3Block(); }, 0.12},      {[](GameAudio& a) { a.PlayManaEmpty(); }, 0.4},
        {[](GameAudio& a) { a.PlayCombatKillShatter(); }, 0.001},
    };
    // With a gap of 0.16 the sound is tried twice at 0, again at 0.08 and last at 0.161. Only the
    // first and the last are heard. The refused try at 0.08 must not start the gap anew, or the
    // last one would come just 0.081 after it and be refused too.
    for (const auto& sound : cases) {
        sound.play(*_audio);
        sound.play(*_audio);
        Frame(sound.gap / 2.0);
        // Gaps of 0.01 and less skip the try in the middle, so the shatter is tested only for two
        // calls in one frame and for one after the gap.
        if (sound.gap > 0.01) sound.play(*_audio);
        EXPECT_EQ(Heard().size(), 1u) << sound.gap;
        Frame(sound.gap / 4.0);
        Frame(sound.gap / 4.0 + 0.001);
        sound.play(*_audio);
        EXPECT_EQ(Heard().size(), 1u) << sound.gap;
    }
}

TEST_F(GameAudioTest, AThrustIsCutByTheNextThrustAndByItsHit) {
    for (int i = 0; i < 4; ++i) {
        _audio->PlayWeaponFire("m2");
        // Loudness 0.1 times gain 0.31. A thrust that still sounded from the round before would
        // raise the level.
        EXPECT_NEAR(TestSounds::Listen(), 0.031f, 0.002f) << "one at a time";
    }
    EXPECT_THAT(Heard(),
                ElementsAre("weapon_fire_m2_01", "weapon_fire_m2_02", "weapon_fire_m2_03", "weapon_fire_m2_01"));
    _audio->PlayWeaponHit("m2");
    // Loudness 0.1 times the gain 1.1005 of this hit, with the last thrust cut off.
    EXPECT_NEAR(TestSounds::Listen(), 0.11f, 0.01f);
}

TEST_F(GameAudioTest, AtMostTwoDifferentDeathCriesPlayInOneFrame) {
    // The same letter three times counts as one cry, so there is room for the b, and the a is the
    // third. Capital and small letters are the same.
    for (int i = 0; i < 3; ++i) _audio->PlayMonsterDeathCry('K', false);
    _audio->PlayMonsterDeathCry('b', true);
    _audio->PlayMonsterDeathCry('a', false);
    EXPECT_THAT(Heard(), ElementsAre("monster_death_k_melee", "monster_death_b_ranged"));
    // The count of cries starts again with the new frame.
    Frame();
    _audio->PlayMonsterDeathCry('z', true);  // has no clip, but counts as one of the two
    // The question mark cries as an a. It is the second cry after the silent z, so the k is left
    // out.
    _audio->PlayMonsterDeathCry('?', false);
    _audio->PlayMonsterDeathCry('k', false);
    EXPECT_THAT(Heard(), ElementsAre("monster_death_a_melee"));
}

TEST_F(GameAudioTest, ABossIsLouderThanAnyDyingLetter) {
    Resources::Reset();
    Resources::Start(ProjectRoot() + "/Resources");  // the sounds that the game ships
    // Power of the loudest tenth of a second.
    const auto loudness = [&](const std::function<void()>& play) {
        // A new frame lets the shatter and the cry through again, which the calls for the previous
        // letter would otherwise hold back.
        Frame();
        play();
        float loudest = 0.0f;
        // Covers 1.6 s of sound, so a peak that comes late counts too and less of one sound runs
        // into the next measurement.
        for (int i = 0; i < 16; ++i) {
            const std::vector<float> heard = Audio::Render(0.1f);
            loudest = std::max(loudest, std::inner_product(heard.begin(), heard.end(), heard.begin(), 0.0f));
        }
        return loudest;
    };
    // The quieter of the two boss sounds has to win against each letter.
    const float boss =
        std::min(loudness([&] { _audio->PlayBossAppear(); }), loudness([&] { _audio->PlayBossDeath(); }));
    for (char letter = 'a'; letter <= 'z'; ++letter) {
        // Shatter and cry are measured together, because their sum is what has to stay below the
        // boss.
        const float death = loudness([&] {
            _audio->PlayCombatKillShatter();
            _audio->PlayMonsterDeathCry(letter, false);
        });
        // Both values are powers, so a decibel is a factor of roughly 1.25 here, not the 1.12 that
        // it is for amplitudes.
        EXPECT_GT(boss, 1.25f * death) << letter << ": at least 1 dB";
    }
}

TEST_F(GameAudioTest, LoopsPlayUntilTheirLastUserStopsAndTheNewestIsHeard) {
    const auto isHeard = [] { return TestSounds::Listen() > 0.0f; };
    _audio->StartWeaponLoop("r4");
    _audio->StartWeaponLoop("r4");
    EXPECT_THAT(Heard(), ElementsAre("weapon_loop_r4"));
    _audio->StopWeaponLoop("r4");
    // Two starts made one sound with two users, and one of them is left. The clip lasts only 0.3
    // s, so a level that holds for a second shows that it repeats: 0.1 times 0.26 is 0.026.
    EXPECT_NEAR(TestSounds::Listen(1.0f), 0.026f, 0.001f) << "still wanted, and without end";
    // The new volume must reach a loop that is already playing, and doubles its level.
    AudioSettings::SetSfxVolumePercent(100);
    EXPECT_NEAR(TestSounds::Listen(), 0.052f, 0.001f);

    BattleGameplayPause::Push(BattleGameplayPause::Backpack);
    // The pause takes hold of the loop in a frame, not in Push itself. The same goes for its end.
    Frame();
    EXPECT_FALSE(isHeard()) << "in a pause";
    BattleGameplayPause::Pop(BattleGameplayPause::Backpack);
    Frame();
    EXPECT_TRUE(isHeard());
    _audio->StopWeaponLoop("r4");
    EXPECT_FALSE(isHeard());

    _audio->StartWeaponLoop("r4");
    _audio->StartWeaponLoop("e");
    _audio->StopWeaponLoop("r4");
    EXPECT_TRUE(isHeard()) << "the other one goes on";
    _audio->StartWeaponLoop("r4");
    _audio->StartWeaponLoop("r4");
    _audio->ForceStopWeaponLoop("r4");
    // Nobody stopped "e", yet it is silent: it doesn't come back when the "r4" that was started
    // after it ends.
    EXPECT_FALSE(isHeard());
    // A stop without users must not count below zero, or the next start would only bring the count
    // back to zero and stay silent.
    _audio->StopWeaponLoop("r4");
    _audio->StartWeaponLoop("r4");
    EXPECT_TRUE(isHeard()) << "its users were forgotten";
    _audio->StopAllCombatAudio();
    EXPECT_FALSE(isHeard());
    // There is no loop clip for "r5" in the fixture, and loops have no fallback.
    _audio->StartWeaponLoop("r5");
    EXPECT_FALSE(isHeard());
}

TEST_F(GameAudioTest, WordsAreSpokenFromTheirRecordings) {
    const std::string folder = Folders::PersistentData() + "/dict/audio/";
    Files::Delete(folder);  // a game that was started before has installed its own recordings
    TestSounds::Write(folder + "apple.wav", 0.3f, 0.2f);
    // The space of "ice cream" becomes an underscore in the file name, and a recording may be OGG
    // as well as WAV.
    TestSounds::Write(folder + "ice_cream.ogg", 0.5f, 0.2f, SF_FORMAT_OGG | SF_FORMAT_VORBIS);
    TestSounds::Write(folder + "hush.wav", 0.0f);
    const auto speak = [&](const char* word) {
        const size_t before = Audio::History().size();
        // The wait below ends with a new history entry or with any log entry, so an old message
        // would end it at once.
        Log::Clear();
        _audio->PlayWordPronunciation(1, word);
        // Reading happens on another thread: as many frames as it takes.
        for (int i = 0; i < 1000 && Audio::History().size() == before && Log::Entries().empty(); ++i) {
            Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
    };
    AudioSettings::SetVoiceVolumePercent(100);
    Audio::SetPaused(true);
    _audio->PlayWordPronunciation(1, "apple");
    speak("ice cream");
    EXPECT_THAT(Heard(), ElementsAre("ice_cream")) << "only the latest wish counts";
    EXPECT_NEAR(TestSounds::Listen(), 0.2f, 0.02f) << "at the voice's own volume, whatever was paused";
    speak("apple");
    EXPECT_NEAR(TestSounds::Listen(), 0.2f, 0.02f) << "a word cuts the one before";

    _audio->PlayWeaponHit("r1");
    _audio->StopCombatOneShots();
    EXPECT_GT(TestSounds::Listen(), 0.01f) << "hits ring on";

    // Lets the hit and the word fade away, so that the click is measured alone: 0.1 times 0.5.
    TestSounds::Listen(1.0f);
    _audio->PlayUiClick();
    _audio->StopAllCombatAudio();
    EXPECT_NEAR(TestSounds::Listen(), 0.05f, 0.002f) << "the button that ends a fight is heard";

    speak("hush");
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[Voice] empty clip | hush"));
    speak("unrecorded");
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[Voice] load fail | unrecorded "));
    speak("   ");
    EXPECT_TRUE(Log::Contains(Log::Level::Warning, "[GameAudio] 无读音文件:"));
}

// A damaged recording stays on the device until the next pack is installed, and players pay gold to hear a word.
TEST_F(GameAudioTest, TheShippedRecordingReplacesADamagedOne) {
    const std::string folder = Folders::PersistentData() + "/dict/audio/";
    Files::Delete(folder);
    // Two kinds of damage: this file can't be decoded, while the next one is a proper WAV without
    // samples.
    Files::Write(folder + "apple.mp3", "no sound at all");
    TestSounds::Write(folder + "cat.wav", 0.0f);
    for (const char* word : {"apple", "cat"}) {
        _audio->PlayWordPronunciation(1, word);
        // Unlike the wait in the test above, this one ignores the log, since a warning about the
        // damaged file may come before the replacement is heard.
        for (int i = 0; i < 1000 && Audio::History().empty(); ++i) {
            Frame();
            std::this_thread::sleep_for(std::chrono::milliseconds(2));
        }
        EXPECT_THAT(Heard(), ElementsAre(word));
    }
    Files::Delete(folder);
}

TEST_F(GameAudioTest, ThereIsOneServiceAndItReadsTheSavedVolumes) {
    SceneNode& second = SceneNode::Create("Second");
    second.Add<GameAudio>();
    // The second service takes its whole node with it, which is checked after a frame. When the
    // first one is destroyed, Instance is null at once.
    Frame();
    EXPECT_EQ(GameAudio::Instance(), _audio);
    EXPECT_FALSE(Scene::FindNode("Second"));
    _audio->Node().Destroy();
    EXPECT_EQ(GameAudio::Instance(), nullptr);

    Preferences::SetInt("audio_sfx_volume_percent", -5);
    EXPECT_EQ(AudioSettings::SfxVolumePercent(), 0);
    EXPECT_EQ(AudioSettings::MusicVolumePercent(), 50);
    EXPECT_EQ(Preferences::GetInt("audio_sfx_volume_percent"), -5) << "reading changes nothing";
    AudioSettings::SetSfxVolumePercent(150);
    // 150 counts as 100, so the loop has 0.52, twice its value at the default of 50.
    EXPECT_EQ(SceneNode::Create("GameAudio").Add<GameAudio>().EffectiveWeaponLoopVolume(), 0.52f);
}

}  // namespace
