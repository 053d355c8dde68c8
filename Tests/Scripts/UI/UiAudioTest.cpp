/*
 * Follows sounds from a button's click or a direct call to the audio history, which records the
 * clips played. A sound needs two things in place: the resources, and a node with GameAudio. The
 * first test writes short clips of its own, the second uses the game's real ones, and both clear
 * the world before the resources at the end.
 */
#include "UI/UiAudio.h"

#include "Audio/GameAudio.h"
#include "Engine/Resources/Resources.h"
#include "Engine/UI/Button.h"
#include "Tests/Engine/UI/UiTestSupport.h"
#include "Tests/Support/TestSounds.h"

namespace {

TEST(UiAudioTest, AButtonMakesTheSoundThatItWasLastGiven) {
    const std::string root = Folders::TemporaryCache() + "/clicks";
    for (const char* clip : {"ui_click", "ui_confirm", "ui_toggle_off"}) {
        TestSounds::Write(root + "/Audio/" + clip + ".wav", 0.1f);
    }
    Resources::Start(root);
    Audio::ClearHistory();
    auto& button = SceneNode::Create("Button").Add<Button>();
    UiAudio::Bind(button);
    button.Click();
    EXPECT_TRUE(Audio::History().empty()) << "silent until the game has its sounds";

    SceneNode::Create("GameAudio").Add<GameAudio>();
    // Binding again replaces the earlier sound: one click must leave one entry, not two.
    UiAudio::Bind(button, UiAudio::Kind::Confirm);
    button.Click();
    ASSERT_EQ(Audio::History().size(), 1u);
    EXPECT_EQ(Audio::History()[0].clip, "ui_confirm");
    UiAudio::Play(UiAudio::Kind::ToggleOff);
    EXPECT_EQ(Audio::History().back().clip, "ui_toggle_off");
    UiAudio::Bind(nullptr);

    auto& close = SceneNode::Create("Dialog").Add<Button>();
    // Added before the sound is bound, so the click must still be heard although the button's node
    // is told to go.
    close.Clicked().Add([&close] { close.Node().Destroy(); });
    UiAudio::Bind(close);
    close.Click();
    EXPECT_EQ(Audio::History().back().clip, "ui_click") << "a dialog's button is heard closing it";
    World::Reset();
    Resources::Reset();
}

TEST(UiAudioTest, EverySoundThatScreensPlayExists) {
    using UiAudio::Kind;
    Resources::Start(Folders::Resources());
    SceneNode::Create("GameAudio").Add<GameAudio>();
    for (const Kind kind : {Kind::Click, Kind::ClickSecondary, Kind::TabSwitch, Kind::PanelOpen, Kind::PanelClose,
                            Kind::Confirm, Kind::Cancel, Kind::Error, Kind::Select, Kind::Equip, Kind::Purchase}) {
        // Cleared for each kind, so that the sound of one cannot hide the silence of the next.
        Audio::ClearHistory();
        UiAudio::Play(kind);
        EXPECT_EQ(Audio::History().size(), 1u) << static_cast<int>(kind);
    }
    World::Reset();
    Resources::Reset();
}

}  // namespace
