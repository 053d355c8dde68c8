/*
 * Puts labels and damage numbers over scene nodes and checks where they stand, when they are seen
 * and when they go. A test attaches labels to a node, lets the driver step or run, and then looks
 * the texts up among the children of the labels' canvas. The pause mask is global and decides two
 * things here: whether a notice's time runs, and whether it hangs over its unit or goes to the
 * screen's edge. The fixture therefore clears the mask before and after each test.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Core/BattleGameplayPause.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/UI/Ui.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/TestFonts.h"
#include "Tests/Support/TestUnit.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class FloatingLabelTest : public testing::Test {
protected:
    // The driver is a member with its own initialiser, so it exists before this body makes the
    // camera. PlaceOf needs that camera as the main one.
    FloatingLabelTest() {
        BattleGameplayPause::ClearAll();
        TestFonts::Install();
        SceneNode& camera = SceneNode::Create("Camera");
        camera.SetPosition({0, 0, -10});
        camera.Add<Camera>();
    }
    ~FloatingLabelTest() override { BattleGameplayPause::ClearAll(); }

    // Tests rely on the order of children: the newest label comes last. The pointers are good only
    // until their labels go.
    static std::vector<UiText*> Labels() { return LabelsCanvas::Get().Node().GetAllInChildren<UiText>(); }
    static Vector2 PlaceOf(const UiText& label) { return Camera::Main()->ScreenToWorld(label.Node().Position()); }

    GameDriver _game{{.width = 1920, .height = 1080}};
};

TEST_F(FloatingLabelTest, ANameHangsOverItsUnitWhileItCanBeSeen) {
    struct Sneak : TestUnit {
        bool hides = false;
        bool IsInvisible() const override { return hides; }
    };
    SceneNode& node = SceneNode::Create("Unit");
    node.SetLocalScale(2.0f);
    auto& unit = node.Add<Sneak>();
    FloatingLabel::Create(&node, "精英 A");
    ASSERT_EQ(Labels().size(), 1u);
    UiText& label = *Labels()[0];
    const auto isSeenAt = [&](Vector2 place) {
        node.SetPosition(place);
        _game.Step();
        return label.IsVisible();
    };
    EXPECT_TRUE(isSeenAt({-3, 4}));
    // The unit's scale stretches the 0.78 but not the 0.55: 4 + 2 * 0.78 + 0.55 = 6.11.
    EXPECT_LT(Distance(PlaceOf(label), {-3, 4 + 2 * 0.78f + 0.55f}), 0.02f);
    EXPECT_FALSE(isSeenAt({26, 0}));
    EXPECT_TRUE(isSeenAt({25, 0}));
    unit.hides = true;
    EXPECT_FALSE(isSeenAt({0, 0}));
    unit.hides = false;
    // Created without a lifetime, the name is still there after a minute.
    _game.Run(60);
    EXPECT_TRUE(label.IsVisible());
    node.Destroy();
    _game.Step();
    EXPECT_THAT(Labels(), IsEmpty());

    TestUnit& boss = TestUnit::Create(BattleUnit::Kind::Boss, {});
    FloatingLabel::Create(&boss.Node(), "龙", {.isBoss = true});
    boss.hp = 0.0f;
    _game.Step();
    EXPECT_THAT(Labels(), IsEmpty()) << "its body stays for the ceremony, its name doesn't";
}

TEST_F(FloatingLabelTest, NoticesLastForGameTimeAndDontOverlap) {
    SceneNode& player = SceneNode::Create("Player");
    FloatingLabel::Create(&player, "一", {.lifetimeSeconds = 1.5f});
    FloatingLabel::Create(&player, "二", {.lifetimeSeconds = 1.0f});
    FloatingLabel::Create(&player, "三", {.lifetimeSeconds = 1.5f});
    BattleGameplayPause::Push(BattleGameplayPause::LevelUpCeremony);
    _game.Run(3.0);
    // Three seconds are twice the longest lifetime, yet all three are left, as the pause holds
    // their time.
    const auto labels = Labels();
    ASSERT_EQ(labels.size(), 3u);
    for (size_t i = 1; i < 3; ++i) {
        // Older notices stand higher, each at least the height of the next one above it.
        EXPECT_GE(labels[i - 1]->Rect().AnchoredPosition().y - labels[i]->Rect().AnchoredPosition().y,
                  labels[i]->RenderedSize().y - 0.01f);
    }
    // A number over the player begins beside them.
    FloatingDamageNumber::ShowPlayerDamage(&player, 33, DamageType::Physical);
    const UiText& number = *Labels().back();
    // Only the middle tenth of the number's rectangle has to be clear of the notices.
    const Rect place = Rect::FromMinMax(number.Node().Position() - number.Rect().Size() * 0.05f,
                                        number.Node().Position() + number.Rect().Size() * 0.05f);
    for (size_t i = 0; i < 3; ++i) {
        const Vector2 half = labels[i]->RenderedSize() * 0.5f, center = labels[i]->Node().Position();
        EXPECT_FALSE(place.Overlaps(Rect::FromMinMax(center - half, center + half)));
    }
    BattleGameplayPause::ClearAll();
    // Now time counts: after 1.2 seconds the one with 1.0 is gone, and 0.4 later, at 1.6, the two
    // with 1.5 are as well.
    _game.Run(1.2);
    EXPECT_EQ(Labels().size(), 2u);
    _game.Run(0.4);
    EXPECT_THAT(Labels(), IsEmpty());
}

TEST_F(FloatingLabelTest, NoticesHangBelowTheUnitWhileABannerCoversThePlaceAboveIt) {
    SceneNode& player = SceneNode::Create("Player");
    const auto addNotice = [&] { FloatingLabel::Create(&player, "已装配", {.lifetimeSeconds = 3.0f}); };
    addNotice();
    UiText& older = *Labels().back();
    EXPECT_GT(PlaceOf(older).y, 0.0f);
    SceneNode& canvas = Canvas::Create("Intro", 0).Node();
    LabelsCanvas::SetBanner(Ui::Create("Banner", canvas, {0.2f, 0.6f, 0.8f, 0.9f}));
    addNotice();
    UiText& newer = *Labels().back();
    _game.Run(0.5);
    EXPECT_LT(PlaceOf(newer).y, 0.0f);
    // Below the unit the stack grows downwards, so the older notice moves under the newer one,
    // although it began above the unit.
    EXPECT_LT(older.Rect().AnchoredPosition().y, newer.Rect().AnchoredPosition().y - newer.RenderedSize().y + 0.01f);

    // The banner goes with its canvas, and the next notice is above the unit at once, without a
    // step.
    canvas.Destroy();
    addNotice();
    EXPECT_GT(PlaceOf(*Labels().back()).y, 0.0f);
}

TEST_F(FloatingLabelTest, WhileAPanelIsOpenNoticesStandAtTheUpperEdge) {
    SceneNode& player = SceneNode::Create("Player");
    BattleGameplayPause::Push(BattleGameplayPause::Shop);
    FloatingLabel::Create(&player, "金币不足", {.lifetimeSeconds = 1.0f});
    FloatingLabel::Create(&player, "容量不足", {.lifetimeSeconds = 1.0f});
    _game.Run(0.5);
    EXPECT_THAT(Labels(), IsEmpty());
    // The edge has room for one notice: the second replaces the first.
    EXPECT_EQ(GameDriver::TextOf("PanelNotice", "Text"), "容量不足");
    EXPECT_EQ(GameDriver::FindElement("金币不足"), nullptr);
    // 0.5 + 0.6 seconds exceed the lifetime of 1.0 while the shop's pause is still set.
    _game.Run(0.6);
    EXPECT_EQ(Scene::FindNode("PanelNotice"), nullptr);

    // A boss's name isn't a notice and goes over its node even now.
    FloatingLabel::Create(&player, "Boss", {.isBoss = true});
    EXPECT_EQ(Labels().size(), 1u);

    // With the panel gone, it goes on over the player.
    FloatingLabel::Create(&player, "已装配", {.lifetimeSeconds = 1.0f});
    _game.Run(0.3);
    BattleGameplayPause::ClearAll();
    _game.Run(0.1);
    EXPECT_EQ(Scene::FindNode("PanelNotice"), nullptr);
    EXPECT_EQ(Labels().size(), 2u);
    // The 0.3 seconds at the edge count as well: 0.3 + 0.1 + 0.8 = 1.2 is past the lifetime, where
    // 0.9 wouldn't be. The boss's name is what remains.
    _game.Run(0.8);
    EXPECT_EQ(Labels().size(), 1u);
}

}  // namespace
