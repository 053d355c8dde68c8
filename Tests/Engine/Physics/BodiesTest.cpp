/*
 * Checks how bodies move with the fixed steps, how they are drawn between steps, and what triggers
 * report. Scenes are made of bodies with a Walker, which asks for moves during the step, and round
 * triggers with a Watcher, which writes its callbacks into one shared text. Step runs frames, and
 * Told hands that text over and empties it, so a check sees just what was said since the last one.
 * The world and the text outlive a test, hence the clean-up in the fixture.
 */
#include <gtest/gtest.h>

#include "Engine/Physics/Physics.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Tests/Support/SceneFrame.h"

namespace {

std::string s_told;

void Step(int count = 1) {
    for (int i = 0; i < count; ++i) SceneFrame();
}

// Reading also empties the text; a second call without a step between gives nothing.
std::string Told() { return std::exchange(s_told, {}); }

// Writes down the callbacks in the order they come, as in "B meets Hero ". Tests compare the whole
// text, so the order and the closing space count.
class Watcher : public Component {
public:
    void Say(const char* what, const Collider& who) { s_told += Node().Name() + what + who.Node().Name() + " "; }
    void OnTriggerEnter(Collider& other) override { Say(" meets ", other); }
    void OnTriggerInside(Collider& other) override { Say(" has ", other); }
    void OnTriggerExit(Collider& other) override { Say(" loses ", other); }
};

class Walker : public Component {
public:
    Vector2 Speed;
    Vector2 SeenDuringStep;
    void OnFixedStep() override {
        // Without a speed no move is asked for at all, which is what lets the body come to rest.
        if (Speed == Vector2{}) return;
        const Vector2 from = Node().Position();
        // This request is there to be overruled by the next one. The position written afterwards
        // must not cancel the move either, and reading it back shows that the move has not
        // happened yet.
        Get<PhysicsBody>()->MoveTo(from + Vector2{9.0f, 9.0f});
        Get<PhysicsBody>()->MoveTo(from + Speed * Clock::Delta());
        Node().SetPosition(from);
        SeenDuringStep = Node().Position();
    }
};

class Bodies : public testing::Test {
protected:
    Bodies() { s_told.clear(); }
    ~Bodies() override { World::Reset(); }

    static SceneNode& Body(const char* name, Vector2 at, SceneNode* parent = nullptr) {
        SceneNode& node = SceneNode::Create(name, parent);
        node.SetPosition(at);
        // The body is added before the Walker, whose step needs it as soon as there is a speed.
        node.Add<PhysicsBody>();
        node.Add<BoxCollider>().SetSize({0.8f, 0.8f});
        node.Add<Walker>();
        return node;
    }
    static SceneNode& Spring(const char* name, Vector2 at) {
        SceneNode& node = SceneNode::Create(name);
        node.SetPosition(at);
        auto& circle = node.Add<CircleCollider>();
        circle.SetRadius(1.0f);
        circle.SetTrigger(true);
        node.Add<Watcher>();
        return node;
    }
};

TEST_F(Bodies, MoveAfterTheCallbacksOfTheStep) {
    SceneNode& hero = Body("Hero", {1.0f, 0.0f});
    hero.SetPosition(Vector3{1.0f, 0.0f, 0.5f});
    auto& walker = *hero.Get<Walker>();
    auto& body = *hero.Get<PhysicsBody>();
    walker.Speed = {5.0f, 0.0f};
    Step();
    EXPECT_EQ(walker.SeenDuringStep, (Vector2{1.0f, 0.0f}));
    // A step lasts 0.02 seconds, so 5 units a second make 0.1.
    EXPECT_FLOAT_EQ(hero.Position().x, 1.1f) << "the last request, in spite of the position written after it";
    // Moves are flat: the depth set above stays.
    EXPECT_EQ(hero.Position().z, 0.5f);
    EXPECT_NEAR(body.Velocity().x, 5.0f, 1e-4f);

    // Half a step later it is drawn half way, while logic reads the step's position.
    World::BeginFrame(0.01);
    EXPECT_NEAR(hero.DrawnWorld().offset.x, 1.05f, 1e-3f);
    EXPECT_FLOAT_EQ(hero.Position().x, 1.1f);
    body.Teleport({30.0f, 0.0f});
    EXPECT_EQ(hero.DrawnWorld().offset.x, 30.0f) << "no smear across a jump";
    // Queries find the body at its new place without waiting for a step.
    EXPECT_EQ(Physics::OverlapCircle({30.0f, 0.0f}, 0.1f).size(), 1u);

    walker.Speed = {};
    Step(2);
    // The jump of nearly 29 units must not count as speed, nor may an old request pull the body
    // back.
    EXPECT_EQ(body.Velocity(), Vector2{});
    EXPECT_EQ(hero.Position().x, 30.0f);
}

TEST_F(Bodies, AreDrawnSmoothlyInSlowMotionAndOnEachOther) {
    SceneNode& ship = Body("Ship", {0.0f, 0.0f});
    SceneNode& sailor = Body("Sailor", {0.0f, 0.0f}, &ship);
    ship.Get<Walker>()->Speed = {3.0f, 0.0f};
    sailor.Get<Walker>()->Speed = {1.0f, 0.0f};  // in the world: it falls back behind the ship
    Step(5);
    Clock::SetScale(1.0f / 3.0f);
    Step();
    float before = sailor.DrawnWorld().offset.x;
    for (int frame = 0; frame < 30; ++frame) {
        // At a third of the speed a frame adds 1/180 second to the game, so a step of 0.02 comes
        // about every 3.6 frames. The sailor's 1 unit a second must still show as 1/180 unit in
        // every frame, whether a step fell into it or not, and whatever the ship below does.
        World::BeginFrame(1.0 / 60.0);
        World::RunFixedSteps();
        const float now = sailor.DrawnWorld().offset.x;
        EXPECT_NEAR(now - before, 1.0f / 180.0f, 1e-4f) << frame;
        before = now;
    }
}

TEST_F(Bodies, TriggersReportTheTaggedBody) {
    SceneNode& second = Spring("B", {0.5f, 0.0f});
    SceneNode& third = Spring("C", {9.0f, 0.0f});
    // The monster stands within B's reach but has no tag, so B must keep silent.
    Body("Monster", {0.0f, 0.0f});
    SceneNode& hero = Body("Hero", {-20.0f, 0.0f});
    hero.SetTag("Player");
    Step();
    EXPECT_EQ(Told(), "");

    hero.SetPosition({0.0f, 0.0f});
    EXPECT_EQ(Told(), "") << "only steps report";
    Step(2);
    EXPECT_EQ(Told(), "B meets Hero B has Hero ");

    // Exits first, then entries, then the rest, the older trigger first.
    SceneNode& fourth = Spring("D", {8.6f, 0.0f});
    // With the radius set below, E reaches from -26 to 34 and holds the hero at both of his
    // places, while D is out of reach until he comes to 9.
    SceneNode& wide = Spring("E", {4.0f, 0.0f});
    wide.Get<CircleCollider>()->SetRadius(30.0f);
    Step();
    EXPECT_EQ(Told(), "E meets Hero B has Hero ");
    hero.SetPosition({9.0f, 0.0f});
    Step();
    EXPECT_EQ(Told(), "B loses Hero C meets Hero D meets Hero E has Hero ");

    wide.Destroy();
    fourth.Get<Collider>()->SetEnabled(false);
    Step();
    EXPECT_EQ(Told(), "C has Hero ") << "what is switched off or gone says nothing more";
    fourth.Get<Collider>()->SetEnabled(true);
    Step();
    // D is younger than C but speaks first, because entries come before contacts that go on.
    EXPECT_EQ(Told(), "D meets Hero C has Hero ");

    // Switching the guest off ends the contact, even if it is on again before the next step.
    auto& body = *hero.Get<Collider>();
    body.SetEnabled(false);
    Step();
    EXPECT_EQ(Told(), "C loses Hero D loses Hero ");
    body.SetEnabled(true);
    Step();
    EXPECT_EQ(Told(), "C meets Hero D meets Hero ");
    body.SetEnabled(false);
    body.SetEnabled(true);
    Step();
    EXPECT_EQ(Told(), "C loses Hero D loses Hero C meets Hero D meets Hero ");

    Clock::SetScale(0.0f);
    Step();
    // Throws away whatever the first step of the pause reported; the check is about the one after
    // it.
    Told();
    Step();
    EXPECT_EQ(Told(), "") << "no contacts while the game is paused";
    Clock::SetScale(1.0f);

    body.SetEnabled(false);
    hero.Destroy();
    Step(3);
    EXPECT_EQ(Told(), "") << "nobody is left to hand over";
    second.Destroy();
    third.Destroy();
}

// Opening one chest can remove the next one, and the player with it.
class Bomb : public Component {
public:
    void OnTriggerEnter(Collider& other) override {
        // No node is called C in the test below, so a name without a node must be passed over. The
        // guest goes last, as the loop still runs within its contact.
        for (const char* name : {"A", "B", "C"}) {
            if (SceneNode* node = Scene::FindNode(name)) node->Destroy();
        }
        other.Node().Destroy();
    }
};

TEST_F(Bodies, CallbacksMayDestroyEverybody) {
    Spring("A", {0.0f, 0.0f});
    SceneNode& hero = Body("Hero", {0.0f, 0.0f});
    hero.SetTag("Player");
    Step(2);
    Told();
    SceneNode& bomb = Spring("Bomb", {0.0f, 0.0f});
    // The Watcher was added by Spring and so speaks before the Bomb clears the scene. A is older
    // and has a contact going on, B is younger and about to meet the hero; both are gone before
    // their turn, which leaves a single entry.
    bomb.Add<Bomb>();
    Spring("B", {0.0f, 0.0f});
    Step(3);
    EXPECT_EQ(Told(), "Bomb meets Hero ");
}

}  // namespace
