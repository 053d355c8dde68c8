/*
 * Builds dialogs, lists and labels with the kit and checks them by what a player would notice:
 * which layer takes a press, how opaque a window is, how high rows grow and which characters show.
 * Each test starts a GameDriver before it creates elements. Taps and steps then carry input and
 * layout through the game, and the results are read from counters, rectangles and alpha values.
 */
#include "UI/Kit.h"

#include <gtest/gtest.h>

#include "Engine/UI/UiGroup.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/TestFonts.h"
#include "UI/GameButton.h"

namespace {

TEST(KitTest, ADialogCatchesPressesBesideItsCard) {
    GameDriver game;
    // One counter for each layer that may take a press. They add up over the rounds: in the second
    // one "inside" must reach 2 while "beside" stays at 1 until the dim area itself is tapped.
    int behind = 0, beside = 0, inside = 0;
    Canvas& canvas = Canvas::Create("Screen", 0);
    GameButton::Create("Behind", canvas, {}, "", {}, [&] { ++behind; });

    // On a canvas of its own, in another one, or below a node that is no element at all.
    const Ui::Place middle{0.4f, 0.4f, 0.6f, 0.6f};
    SceneNode& controller = SceneNode::Create("Controller");
    for (int way = 0; way < 3; ++way) {
        const auto onPress = [&] { ++beside; };
        Image& dim = way == 0   ? Kit::Modal("Dialog", 5, Kit::Dim, onPress)
                     : way == 1 ? Kit::Modal("Dialog", canvas, 5, Kit::Dim, onPress)
                                : Kit::Modal("Dialog", controller, 5, Kit::Dim, onPress);
        // The button takes only the half of the card from 0 to 0.5, so a press 5 short of the
        // card's Max().y hits the bare card, which must swallow it.
        GameButton::Create("Ok", Kit::Card("Card", dim, middle, Color::White), {0.0f, 0.0f, 1.0f, 0.5f}, "", {},
                           [&] { ++inside; });
        game.Run(0.4);  // no double tap
        EXPECT_EQ(dim.Rect().Size(), canvas.Size());
        game.Tap("Ok");
        const Rect card = game.FindElement("Card")->Rect()->ScreenRect();
        game.Tap(Vector2{card.Center().x, card.Max().y - 5.0f});
        EXPECT_EQ(inside, way + 1);
        EXPECT_EQ(beside, way) << "the card was pressed";
        game.Tap(Vector2{5.0f, 5.0f});
        EXPECT_EQ(beside, way + 1);
        // The names "Card" and "Ok" recur in every round, so this dialog must be gone before they
        // are looked up again.
        dim.Node().Destroy();
        game.Step();
    }
    EXPECT_EQ(behind, 0);
}

TEST(KitTest, AWindowFadesInUnlessItReplacesAnother) {
    GameDriver game;
    const auto open = [](const char* name) { return Ref<SceneNode>(Kit::Modal(name, 5).Node()); };
    const auto alpha = [](const Ref<SceneNode>& window) { return window->Get<UiGroup>()->Alpha(); };
    const Ref<SceneNode> first = open("Window");
    EXPECT_LT(alpha(first), 1.0f);
    game.Run(0.2);
    EXPECT_EQ(alpha(first), 1.0f);
    const Ref<SceneNode> over = open("Question");
    EXPECT_LT(alpha(over), 1.0f);
    game.Step();
    over->Destroy();
    // No step lies between closing "Question" and opening "Answer", which makes it a replacement
    // that must not flicker. "Window" was open all the while, yet "Question" faded in: a window
    // that is merely open does not count.
    EXPECT_EQ(alpha(open("Answer")), 1.0f);
}

TEST(KitTest, RowsAreAsHighAsTheyNeed) {
    GameDriver game;
    TestFonts::Install();
    Image& frame = Ui::Panel("Frame", Canvas::Create("Screen", 0), Ui::Place::At({0.5f, 0.5f}, {400.0f, 300.0f}), {});
    ScrollView& list = Kit::List(frame, {.padding = Padding::All(10.0f), .spacing = 5.0f});
    Ui::Height(Kit::Band("Band", *list.Content(), {}, UiPalette::Cta, "单词", {}), 40.0f);
    // The letters hold no space, so the text can only grow past 100 by breaking within the word.
    const UiText& text = Kit::Paragraph("Text", *list.Content(), std::string(200, 'w'), {.size = 20.0f});
    const UiText& brief = Kit::Paragraph("Brief", *list.Content(), "w", {.size = 20.0f}, 50.0f);
    game.Step();
    // The 20 is the padding of 10 on both sides.
    EXPECT_EQ(text.Rect().Width(), 400.0f - 28.0f - 20.0f);
    EXPECT_NEAR(text.Rect().Height(), text.PreferredHeight(text.Rect().Width()), 0.01f);
    EXPECT_GT(text.Rect().Height(), 100.0f);
    EXPECT_EQ(brief.Rect().Height(), 50.0f);
    // Padding twice 10, the band's 40, two gaps of 5 and the brief text's 50 make 120, to which
    // the long text's height is added.
    EXPECT_NEAR(list.Content()->Height(), 20.0f + 40.0f + 5.0f + text.Rect().Height() + 5.0f + 50.0f, 0.01f);
}

TEST(KitTest, TagsInAWordAreShown) {
    const GameDriver game;
    TestFonts::Install();
    UiText& label = Ui::Label("Text", Canvas::Create("Screen", 0), {}, "<b>" + Kit::Escape("a<b>b</b>") + "</b>");
    // The outer tags are markup and don't count. The escaped a<b>b</b> counts with each of its 9
    // characters.
    EXPECT_EQ(label.CharacterCount(), 9);
}

}  // namespace
