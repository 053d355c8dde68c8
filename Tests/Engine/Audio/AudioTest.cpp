/*
 * Plays generated tones and real sound files through the audio engine and checks how loud, how
 * long and how clean the result is. Most tests run on the loopback that the Listening fixture
 * starts: there sound comes out as Listen and Audio::Render ask for it, so the seconds they are
 * given are the clock. Two tests at the end go without it, one with a device that mixes by itself
 * and one with no device at all, where the frames of the world move time on. World and Audio are
 * global, so a test has to reset the world and stop whatever audio it started before the next one
 * begins.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <chrono>
#include <numbers>
#include <set>
#include <thread>

#include "Engine/Base/Log.h"
#include "Engine/Scene/World.h"
#include "Tests/Support/ProjectRoot.h"
#include "Tests/Support/TestSounds.h"

namespace {

using TestSounds::Listen;
using TestSounds::Rate;
using TestSounds::Tone;

// A driver that takes sound as fast as a real device and drops it. Has to be set before the first sound.
const int s_driverChosen = setenv("ALSOFT_DRIVERS", "null", 1);

// The samples are scaled so that a loudness of 1 fills the 16-bit range, which makes 1 the highest
// loudness allowed here. Anything louder has to come from a gain. Every call makes a new clip, and
// that matters to the tests that start several at once.
AudioClipPtr ToneClip(float seconds, float loudness, float pitch = 441.0f) {
    std::vector<int16_t> samples;
    for (const float value : Tone(seconds, loudness, pitch)) samples.push_back(static_cast<int16_t>(value * 32767.0f));
    return AudioClip::Create(std::move(samples), 1, Rate, "tone");
}

class Listening : public testing::Test {
protected:
    // EXPECT, as gtest's ASSERT macros can't be used in a constructor. If the start fails, the
    // test body still runs.
    Listening() { EXPECT_TRUE(Audio::StartLoopback(Rate)); }
    // The world goes first, so that the sources end while the audio they play through is still
    // there.
    ~Listening() override {
        World::Reset();
        Audio::Stop();
    }
    // Each call adds a node of its own, so two sources never share a volume or a Stop, although
    // their nodes have the same name.
    static AudioSource& Source() { return SceneNode::Create("Speaker").Add<AudioSource>(); }
};

TEST_F(Listening, GainsMayExceedOneAndTheSumNeverClips) {
    AudioSource& source = Source();
    source.SetVolume(0.5f);
    // Loudness, gain and volume are multiplied: 0.1 * 2.84 * 0.5 = 0.142. With the volume at 2 the
    // same sound, still playing, comes to 0.568.
    source.PlayOneShot(ToneClip(0.2f, 0.1f), 2.84f);
    EXPECT_NEAR(Listen(), 0.142f, 0.002f);
    source.SetVolume(2.0f);
    EXPECT_NEAR(Listen(0.08f), 0.568f, 0.005f) << "volume changes reach what is playing";
    EXPECT_EQ(Listen(), 0.0f);

    // The volume is still 2, so each of these asks for 0.5 * 2 * 2 = 2, twice the full scale, and
    // the twelve together for 24. The mix has to stay loud without passing 1.
    for (int i = 0; i < 12; ++i) source.PlayOneShot(ToneClip(0.5f, 0.5f), 2.0f);
    const float loud = Listen(0.4f);
    EXPECT_GT(loud, 0.5f);
    EXPECT_LE(loud, 1.0f);
}

TEST_F(Listening, StoppingASourceCutsItsOneShotsOnly) {
    AudioSource& hits = Source();
    AudioSource& other = Source();
    // Two separate clips that start together add up in full: 0.2 + 0.2 + 0.1 = 0.5. Playing one
    // clip twice would not, see CopiesThatStartTogetherAreOnlyALittleLouder.
    hits.PlayOneShot(ToneClip(1.0f, 0.2f));
    hits.PlayOneShot(ToneClip(1.0f, 0.2f));
    other.PlayOneShot(ToneClip(1.0f, 0.1f));
    EXPECT_NEAR(Listen(), 0.5f, 0.01f);
    hits.Stop();
    EXPECT_NEAR(Listen(), 0.1f, 0.005f);
    other.Node().Destroy();
    World::EndFrame();
    EXPECT_EQ(Listen(), 0.0f) << "a sound ends with its node";
}

TEST_F(Listening, TheGlobalPauseHaltsAllButTheExempt) {
    AudioSource& music = Source();
    AudioSource& events = Source();
    events.SetIgnoresPause(true);
    music.SetClip(ToneClip(0.5f, 0.4f));
    music.Play();
    EXPECT_NEAR(Listen(), 0.4f, 0.01f);

    Audio::SetPaused(true);
    events.PlayOneShot(ToneClip(0.2f, 0.1f));
    EXPECT_NEAR(Listen(), 0.1f, 0.005f);
    // Ten times the length of the music: if its time ran on during the pause, it would have ended
    // by now. The exempt sound did go on and has ended.
    EXPECT_EQ(Listen(5.0f), 0.0f);
    EXPECT_TRUE(music.IsPlaying()) << "or a playlist would move on";
    EXPECT_FALSE(events.IsPlaying());
    AudioSource& late = Source();
    late.SetClip(ToneClip(0.3f, 0.2f));
    // A sound started during the pause waits as well, and is first heard when the pause ends.
    late.Play();
    EXPECT_EQ(Listen(), 0.0f);

    Audio::SetPaused(false);
    // The music alone reaches 0.4 and the late sound 0.2, so more than 0.45 takes both of them.
    EXPECT_GT(Listen(0.2f), 0.45f) << "both go on";
    // With the 0.2 s before, 0.5 s have passed since the pause ended, which is more than the music
    // had left.
    Listen(0.3f);
    EXPECT_FALSE(music.IsPlaying());
}

TEST_F(Listening, WithTooManySoundsTheQuietestIsCutButNeverMusic) {
    AudioSource& music = Source();
    music.SetNeverCut(true);
    // By loudness the music would be the first to go: 0.01 against 0.1 for the loop and 1 or more
    // for the hits. SetNeverCut alone keeps it.
    music.SetVolume(0.01f);
    music.SetClip(ToneClip(9.0f, 1.0f));
    music.Play();
    AudioSource& loop = Source();
    loop.SetVolume(0.1f);
    loop.SetLoop(true);
    loop.SetClip(ToneClip(0.1f, 1.0f));
    loop.Play();

    AudioSource& hits = Source();
    for (int i = 0; i < 200; ++i) {
        // The hits are silent, so what is measured is the music and the loop. They still push the
        // loop out, because the ranking goes by gain and not by what the samples hold.
        hits.PlayOneShot(ToneClip(0.3f, 0.0f), 1.0f + static_cast<float>(i));
        Audio::Update();
    }
    EXPECT_NEAR(Listen(), 0.01f, 0.002f);
    // Being cut doesn't end a sound for its source: the loop counts as playing while nothing of it
    // is heard, and it returns once the 0.3 s hits are over.
    EXPECT_TRUE(loop.IsPlaying());
    Listen(0.4f);
    EXPECT_GT(Listen(), 0.05f) << "the loop is heard again once there is room";
}

// The amplitude of one frequency in a mix.
float LoudnessAt(float pitch, const std::vector<float>& stereo) {
    double in = 0.0, across = 0.0;
    for (size_t i = 0; i < stereo.size(); i += 2) {
        const double angle = static_cast<double>(i / 2) * pitch * 2.0 * std::numbers::pi / Rate;
        in += stereo[i] * std::sin(angle);
        across += stereo[i] * std::cos(angle);
    }
    // A tone of amplitude A adds up to A / 2 per frame, and a frame is two values, hence the 4.
    // For 8,000 frames at 0.4 the sum is 1,600, and 1,600 / (16,000 / 4) = 0.4.
    return static_cast<float>(std::hypot(in, across) / static_cast<double>(stereo.size() / 4));
}

TEST_F(Listening, AVolleyOfHitsLeavesTheMusicAsItIs) {
    AudioSource& music = Source();
    music.SetClip(ToneClip(5.0f, 0.4f, 300.0f));
    music.Play();
    Audio::Render(0.1f);
    AudioSource& hits = Source();
    for (const char* hit :
         {"weapon_hit_r1", "weapon_hit_m1", "weapon_hit_m3", "combat_crit_layer", "combat_kill_shatter",
          "monster_death_a_melee", "monster_death_k_ranged", "skill_ice_drop_hit"}) {
        // These are the game's own sounds, so a change to one of the files can change the result
        // of this test.
        const auto clip = AudioClip::FromFile(ProjectRoot() + "/Resources/Audio/" + hit + ".wav").clip;
        ASSERT_TRUE(clip) << hit;
        hits.PlayOneShot(clip, 1.0f);
    }
    const std::vector<float> volley = Audio::Render(0.2f);
    EXPECT_LT(std::ranges::max(volley), 0.99f);
    // The peaks must be kept below 1 without turning down the whole mix, as that would pull the
    // music down with the hits.
    EXPECT_NEAR(LoudnessAt(300.0f, volley), 0.4f, 0.02f);
    EXPECT_GT(std::ranges::max(volley), 0.7f) << "and it is loud";
}

TEST_F(Listening, CopiesThatStartTogetherAreOnlyALittleLouder) {
    AudioSource& hits = Source();
    const AudioClipPtr hit = ToneClip(0.3f, 0.2f);
    hits.PlayOneShot(hit);
    // The first copy is already 5 ms old and a frame has passed, so the copies after it count as
    // starting together without sharing its exact moment. Added up plainly, the 31 would reach
    // 6.2.
    Audio::Render(0.005f);
    Audio::Update();
    for (int i = 0; i < 30; ++i) hits.PlayOneShot(hit);
    const float loudness = Listen();
    EXPECT_GT(loudness, 0.21f);
    EXPECT_LT(loudness, 0.35f);
}

TEST_F(Listening, OtherSoundsAreTurnedDownDuringSpeech) {
    AudioSource& music = Source();
    music.SetClip(ToneClip(5.0f, 0.4f));
    music.Play();
    AudioSource& voice = Source();
    voice.SetLeads(true);
    // The voice is silent, so what is measured is the music alone. It is turned down because a
    // leading source plays, whatever its samples hold: from 0.4 to 0.06, about 16 dB.
    voice.PlayOneShot(ToneClip(0.5f, 0.0f));
    Listen(0.1f);
    EXPECT_NEAR(Listen(), 0.06f, 0.005f);
    Listen(0.3f);
    // The way back from 0.06 to 0.3 is a factor of 5. At less than 1.6 a step that takes at least
    // four steps, and each has to be louder than the one before.
    for (float before = 0.06f, now; before < 0.3f; before = now) {
        now = Listen();
        EXPECT_LT(now / before, 1.6f) << "4 dB in 0.1 s at most, or the music would seem to pump";
        EXPECT_GT(now, before);
    }
    Listen(0.7f);
    EXPECT_NEAR(Listen(), 0.4f, 0.01f);

    // Here the samples are loud and the volume is 0, the reverse of the voice above: the volume of
    // the source decides whether others make way.
    voice.SetVolume(0.0f);
    voice.PlayOneShot(ToneClip(0.5f, 0.5f));
    Listen(0.1f);
    EXPECT_NEAR(Listen(), 0.4f, 0.01f) << "not for a voice that is turned off";
}

// The largest step from one sample to the next: a click is one that the sound itself doesn't have.
float LargestStep(const std::vector<float>& stereo) {
    float largest = 0.0f;
    for (size_t i = 2; i < stereo.size(); ++i) largest = std::max(largest, std::fabs(stereo[i] - stereo[i - 2]));
    return largest;
}

TEST_F(Listening, NothingClicksWhenItIsStoppedReplacedOrLooped) {
    std::vector<int16_t> wave;  // 100 Hz, from peak to peak
    for (int i = 0; i < Rate; ++i) {
        // A cosine starts at its peak, so the hum would jump from silence to about 0.49 at once if
        // its start were not smoothed.
        wave.push_back(static_cast<int16_t>(16000.0f * std::cos(static_cast<float>(i) * 200.0f * Math::Pi / Rate)));
    }
    AudioSource& hum = Source();
    hum.SetLoop(true);
    hum.SetClip(AudioClip::Create(std::move(wave), 1, Rate, "hum"));
    AudioSource& voice = Source();
    const AudioClipPtr word = ToneClip(0.3f, 0.5f, 100.0f);

    // All parts go into one list, so that a jump between the end of one part and the start of the
    // next is found too.
    std::vector<float> heard;
    const auto listen = [&] {
        const std::vector<float> next = Audio::Render(0.0525f);  // ends at a peak
        heard.insert(heard.end(), next.begin(), next.end());
    };
    for (int time = 0; time < 2; ++time) {
        hum.Play();
        listen();
    }
    hum.Stop();
    listen();
    for (int time = 0; time < 2; ++time) {
        // The word is cut off in the middle of a wave and starts anew at once, as when a voice
        // line replaces another.
        voice.Stop();
        voice.PlayOneShot(word);
        listen();
    }
    voice.Stop();
    listen();
    // The steepest step of a sine is its amplitude times 2 pi times its frequency over the rate.
    // At a rate of 48,000 that would be about 0.0065, while a sound of 0.5 cut off at its peak
    // steps by 0.5. Twice the steepest leaves room for fades.
    const float steepest = 0.5f * 200.0f * Math::Pi / Rate;
    EXPECT_LT(LargestStep(heard), 2.0f * steepest);
    EXPECT_EQ(Listen(), 0.0f);
}

TEST_F(Listening, ManyHitsDoNotCutSpeech) {
    AudioSource& hits = Source();
    const auto crowd = [&] {
        // The hits have a gain of 2 and the voice one of 0.5, so by gain the voice would go first.
        // SetLeads has to protect it, whether it starts after the crowd or before it.
        for (int i = 0; i < 100; ++i) hits.PlayOneShot(ToneClip(0.8f, 0.0f), 2.0f);
        Audio::Update();
    };
    AudioSource& voice = Source();
    voice.SetLeads(true);
    voice.SetVolume(0.5f);
    for (const bool isCrowdFirst : {true, false}) {
        if (isCrowdFirst) crowd();
        voice.PlayOneShot(ToneClip(0.3f, 0.4f));
        if (!isCrowdFirst) crowd();
        EXPECT_NEAR(Listen(), 0.2f, 0.01f) << isCrowdFirst;
        // Longer than the 0.8 s of the hits, so that the second round starts without the first
        // crowd.
        Listen(1.0f);
    }
}

// How often a tone swings upwards: the more often in the same time, the higher it is.
int CountWaves(const std::vector<float>& stereo) {
    int waves = 0;
    for (size_t i = 2; i < stereo.size(); i += 2) waves += stereo[i - 2] < 0.0f && stereo[i] >= 0.0f;
    return waves;
}

TEST_F(Listening, RepeatedHitsDifferInPitch) {
    AudioSource& hits = Source();
    hits.SetVariety(0.06f, 0.0f);
    const AudioClipPtr hit = ToneClip(0.1f, 0.3f, 1000.0f);
    std::set<int> pitches;
    for (int i = 0; i < 8; ++i) {
        hits.PlayOneShot(hit);
        pitches.insert(CountWaves(Audio::Render(0.08f)));  // the highest hit is still heard then
        Audio::Render(0.04f);                              // and now the lowest one has ended, too
    }
    // The pitches are chosen by chance and counted in whole waves, so some of the eight may be
    // equal.
    EXPECT_GE(pitches.size(), 3u);
}

struct SoundFile {
    const char* name;
    int format;
    float seconds;
};
// gtest prints the parameter of a failed test with this. Without it the message would show the
// bytes of the struct.
std::ostream& operator<<(std::ostream& out, const SoundFile& file) { return out << file.name; }

class SoundFiles : public testing::TestWithParam<SoundFile> {};

// The same tone from each kind of file, in memory and streamed, with a loop across its end.
TEST_P(SoundFiles, SoundAsTheyWereWritten) {
    // The space and the Chinese letters in the name have to survive the way into an address and
    // back.
    const std::string path = Folders::TemporaryCache() + "/声音 " + GetParam().name;
    TestSounds::Write(path, GetParam().seconds, 0.5f, GetParam().format);

    const auto pending = AudioClip::FromFileAsync(Files::ToAddress(path));
    while (!pending.IsDone()) std::this_thread::yield();
    const AudioClipPtr clip = pending.Result().clip;
    ASSERT_TRUE(clip) << pending.Result().error;
    // Lossy formats may pad a sound a little, so the length needn't match exactly.
    EXPECT_NEAR(clip->Length(), GetParam().seconds, 0.06f);
    EXPECT_EQ(clip->Name(), Files::Stem(path));

    // The clip was loaded before any audio was started; only playing needs it.
    ASSERT_TRUE(Audio::StartLoopback(Rate));
    auto& source = SceneNode::Create("Speaker").Add<AudioSource>();
    source.SetClip(clip);
    source.Play();
    EXPECT_NEAR(Listen(), 0.5f, 0.03f);
    Listen(GetParam().seconds - 0.35f);
    source.SetLoop(true);  // when the last of it has long been decoded
    Listen(0.2f);
    EXPECT_NEAR(Listen(0.4f), 0.5f, 0.03f) << "beyond the seam";
    source.SetLoop(false);
    // Looping is turned off during a pass, so at most one whole length is left to play.
    Listen(GetParam().seconds + 1.2f);
    EXPECT_FALSE(source.IsPlaying());
    World::Reset();
    Audio::Stop();
    // Deleted last, when nothing plays from the file any more.
    Files::Delete(path);
}

INSTANTIATE_TEST_SUITE_P(All, SoundFiles,
                         testing::Values(SoundFile{"word.wav", SF_FORMAT_WAV | SF_FORMAT_PCM_16, 0.6f},
                                         SoundFile{"word.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 0.6f},
                                         SoundFile{"word.mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 0.6f},
                                         SoundFile{"music.ogg", SF_FORMAT_OGG | SF_FORMAT_VORBIS, 12.0f},
                                         SoundFile{"music.mp3", SF_FORMAT_MPEG | SF_FORMAT_MPEG_LAYER_III, 12.0f}));

TEST(DamagedSoundFiles, GiveTheirError) {
    const std::string path = Folders::TemporaryCache() + "/damaged.mp3";
    // An empty file, plain text, and the start of a WAV header that claims a huge size and then
    // breaks off. None of them fits the file's extension.
    for (const std::string_view content : {"", "no sound at all", "RIFF\xff\xff\xff\xffWAVEfmt "}) {
        ASSERT_TRUE(Files::Write(path, content));
        const auto loaded = AudioClip::FromFile(path);
        EXPECT_FALSE(loaded.clip);
        EXPECT_FALSE(loaded.error.empty());
    }
    Files::Delete(path);
    EXPECT_FALSE(AudioClip::FromFile(path).error.empty());
}

// The device mixes on its own threads: music is streamed to it while frames go on, and sounds are stopped at any
// moment.
TEST(WithASoundDevice, SoundsGoOnByThemselves) {
    Log::Clear();
    const std::string path = Folders::TemporaryCache() + "/device music.ogg";
    TestSounds::Write(path, 12.0f, 0.5f, SF_FORMAT_OGG | SF_FORMAT_VORBIS);
    AudioClipPtr piece = AudioClip::FromFile(path).clip;
    ASSERT_TRUE(piece);

    Audio::Start();
    auto& music = SceneNode::Create("Music").Add<AudioSource>();
    auto& hits = SceneNode::Create("Hits").Add<AudioSource>();
    music.SetNeverCut(true);
    // The test gives up its own pointer, so the source alone has to keep the clip alive while it
    // is streamed.
    music.SetClip(std::exchange(piece, nullptr));
    music.Play();
    for (int frame = 0; frame < 60; ++frame) {
        World::BeginFrame(0.01);
        hits.PlayOneShot(ToneClip(0.05f, 0.1f));
        // Paused for the first 4 of every 20 frames: 0 to 3, 20 to 23 and 40 to 43. The music is
        // started again at frames 24 and 49, while it is still playing.
        Audio::SetPaused(frame % 20 < 4);
        if (frame % 25 == 24) music.Play();
        Audio::Update();
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    EXPECT_TRUE(music.IsPlaying());
    // On a busy machine the device falls behind, so the test waits for the hits to end.
    for (int wait = 0; wait < 1000 && hits.IsPlaying(); ++wait) {
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
        Audio::Update();
    }
    EXPECT_FALSE(hits.IsPlaying());
    World::Reset();
    Audio::Stop();
    Files::Delete(path);
    // The log was cleared at the start, so such an entry could only come from this test, and would
    // mean that it ran without a device.
    EXPECT_FALSE(Log::Contains(Log::Level::Info, "no sound device"));
}

// Without a device music still ends when it should, and History() lists what was played.
TEST(WithoutASoundDevice, TimePassesWithTheFrames) {
    Audio::ClearHistory();
    auto& source = SceneNode::Create("Speaker").Add<AudioSource>();
    // Neither Start nor StartLoopback was called, so the time given to BeginFrame is all that
    // moves the sounds on.
    const auto pass = [](int frames) {
        for (int i = 0; i < frames; ++i) {
            World::BeginFrame(0.1);
            Audio::Update();
        }
    };
    source.SetClip(ToneClip(1.0f, 1.0f));
    source.SetVolume(0.5f);
    source.Play();
    // 9 frames are 0.9 s of a clip of 1 s. The 50 paused frames must not count, and the 2 after
    // them bring it to 1.1 s.
    pass(9);
    EXPECT_TRUE(source.IsPlaying());
    Audio::SetPaused(true);
    pass(50);
    EXPECT_TRUE(source.IsPlaying());
    Audio::SetPaused(false);
    pass(2);
    EXPECT_FALSE(source.IsPlaying());
    source.PlayOneShot(ToneClip(1.0f, 1.0f), 2.0f);
    ASSERT_EQ(Audio::History().size(), 2u);
    // The gain listed is volume times the gain of the shot: 0.5 for the clip, and 0.5 * 2 = 1 for
    // the one-shot.
    EXPECT_EQ(Audio::History()[0].gain, 0.5f);
    EXPECT_EQ(Audio::History()[1].gain, 1.0f);
    World::Reset();
}

}  // namespace
