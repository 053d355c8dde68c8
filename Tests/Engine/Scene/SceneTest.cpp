/*
 * Builds tiny scenes, runs them frame by frame with SceneFrame and checks which callbacks came, in
 * which order, and what the searches and handles answer. Most components here append words to the
 * shared s_told, so a single string comparison covers both the calls and their order. Creating and
 * switching take effect at once, whereas the last callbacks of destroyed things and scene changes
 * wait for the end of the frame; many tests therefore check before and after a SceneFrame. The
 * later parts cover routines, delayed actions, state shared within a scene or the process, and
 * neighbours on one node.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "Engine/Base/Log.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Scene/Delayed.h"
#include "Engine/Scene/MainThread.h"
#include "Engine/Scene/Pending.h"
#include "Engine/Scene/Scenes.h"
#include "Tests/Support/SceneFrame.h"

namespace {

std::string s_told;

// Unrelated to Component, to show that searches and handles work with an interface, too.
struct IGreeter {
    virtual ~IGreeter() = default;
    virtual std::string Greet() = 0;
};

// Writes down every moment of its life.
class Teller : public Component, public IGreeter {
public:
    // Each entry ends with a space, as in "b.create ", and so must the expected texts.
    void Say(const char* what) { s_told += Node().Name() + what + " "; }
    std::string Greet() override { return Node().Name(); }
    void OnCreate() override { Say(".create"); }
    void OnEnable() override { Say(".enable"); }
    void OnFirstFrame() override { Say(".first"); }
    void OnFixedStep() override { Say(".fixed"); }
    void OnFrame() override { Say(".frame"); }
    void OnLateFrame() override { Say(".late"); }
    void OnDisable() override { Say(".disable"); }
    void OnDestroy() override { Say(".destroy"); }
};

// The lower order puts it ahead of a plain Teller, even one that was created earlier.
class EarlyTeller : public Teller {
public:
    static constexpr int Order = -5;
};

class Maker : public Component {
public:
    void OnFrame() override {
        if (made) return;
        // Set so that later frames don't add another node.
        made = true;
        SceneNode::Create("new").Add<Teller>();
    }
    bool made = false;
};

class Killer : public Component {
public:
    // Runs before the victim's own OnFrame, which therefore must not come any more.
    static constexpr int Order = -10;
    void OnFrame() override {
        // The handle is empty once the victim is destroyed, so later frames do nothing.
        if (victim) victim->Destroy();
    }
    Ref<SceneNode> victim;
};

// Known by its name alone: its handles can be passed on all the same.
class Stranger;
// That this compiles is the point: copying a handle must not need the definition of its type.
Ref<Stranger> CopyOf(const Ref<Stranger>& stranger) { return stranger; }

class SceneTest : public testing::Test {
protected:
    // The reset comes first, because the OnDestroy of leftover components would still write into
    // s_told.
    void SetUp() override { World::Reset(), s_told.clear(), Log::Clear(); }
    void TearDown() override { World::Reset(); }
};

TEST_F(SceneTest, CallbacksRunInOrder) {
    SceneNode& late = SceneNode::Create("b");
    late.Add<Teller>();
    EXPECT_EQ(s_told, "b.create b.enable ");
    SceneNode::Create("a").Add<EarlyTeller>();
    s_told.clear();

    SceneFrame();
    // The first frame comes right before the component's own first fixed step, not in a round for
    // all. The phases after that go through all components in turn.
    EXPECT_EQ(s_told, "a.first a.fixed b.first b.fixed a.frame b.frame a.late b.late ");
    s_told.clear();

    late.SetActive(false);
    late.SetActive(true);
    // Switching off and on reports at once, destroying doesn't: the text stays the same until the
    // frame ends.
    late.Destroy();
    EXPECT_EQ(s_told, "b.disable b.enable ");
    // A frame without time has no fixed step. The destroyed "b" gets no frame either, only its two
    // last callbacks at the end.
    SceneFrame(0.0);
    EXPECT_EQ(s_told, "b.disable b.enable a.frame a.late b.disable b.destroy ");
}

TEST_F(SceneTest, ComponentsAddedDuringAPhaseRunInTheNextOne) {
    SceneNode::Create("maker").Add<Maker>();
    SceneFrame(0.0);
    // Made in the middle of the frame phase, it misses that phase, but has its first frame before
    // the late one.
    EXPECT_EQ(s_told, "new.create new.enable new.first new.late ");
}

TEST_F(SceneTest, DestroyedThingsAreGoneAtOnce) {
    SceneNode& parent = SceneNode::Create("parent");
    SceneNode& child = SceneNode::Create("child", &parent);
    Teller& teller = child.Add<Teller>();
    SceneNode::Create("killer").Add<Killer>().victim = &child;
    const Ref<Teller> remembered = teller, copied = remembered;
    // A handle by interface must notice the end of the component just like one by class.
    const Ref<IGreeter> greeter = static_cast<IGreeter&>(teller);
    EXPECT_EQ(parent.GetInChildren<IGreeter>(), &teller);
    EXPECT_EQ(Scene::Find<IGreeter>(), &teller);
    EXPECT_EQ(child.GetInParents<Teller>(), &teller);

    s_told.clear();
    SceneFrame(0.0);
    // No first frame for the child: the killer came before it in the same phase.
    EXPECT_EQ(s_told, "child.disable child.destroy ");
    EXPECT_FALSE(remembered);
    EXPECT_FALSE(copied);
    EXPECT_FALSE(greeter);
    // An empty handle can be copied and stays empty.
    EXPECT_FALSE(CopyOf({}));
    EXPECT_EQ(parent.ChildCount(), 0);
    EXPECT_EQ(Scene::FindNode("child"), nullptr);
    EXPECT_EQ(Scene::Find<IGreeter>(), nullptr);
}

TEST_F(SceneTest, DestroyedIsInactiveBeforeTheFrameEnds) {
    SceneNode& node = SceneNode::Create("node");
    Teller& alone = node.Add<Teller>();
    Teller& below = SceneNode::Create("child", &node).Add<Teller>();
    alone.Destroy();
    // Reading it is still possible, since the memory stays until the end of the frame, and none
    // has run here.
    EXPECT_FALSE(alone.IsActive());
    // Destroying a component leaves its node and the children alone; destroying the node below
    // takes the children along.
    EXPECT_TRUE(below.IsActive());
    node.Destroy();
    EXPECT_FALSE(below.IsActive());
    EXPECT_FALSE(node.IsActive());
}

TEST_F(SceneTest, SetUpRunsBeforeOnCreate) {
    class Shouter : public Component {
    public:
        std::string word = "none";
        void OnCreate() override { s_told += Node().Name() + word; }
    };
    // The function gets the component before OnCreate, which would otherwise write "none".
    SceneNode::Create("node").Add<Shouter>([](Shouter& shouter) { shouter.word = " ahoy"; });
    EXPECT_EQ(s_told, "node ahoy");
}

TEST_F(SceneTest, AThrowingComponentDoesNotStopOthers) {
    class Thrower : public Component {
    public:
        void OnFrame() override { throw std::runtime_error("no lamp"); }
    };
    SceneNode::Create("bad").Add<Thrower>();
    SceneNode::Create("good").Add<Teller>();
    SceneFrame(0.0);
    // The exception ends the callback of one component only, and the phase goes on with the next.
    EXPECT_NE(s_told.find("good.frame"), std::string::npos);
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "no lamp"));
}

TEST_F(SceneTest, ChildrenMoveTurnAndGrowWithTheirParent) {
    SceneNode& parent = SceneNode::Create("parent");
    parent.SetPosition(Vector3{10.0f, 0.0f, 1.0f});
    parent.SetLocalRotation(90.0f);
    parent.SetLocalScale(2.0f);
    SceneNode& child = SceneNode::Create("child", &parent);
    child.SetLocalPosition(Vector2{3.0f, 0.0f});
    // The child's (3, 0) is doubled to (6, 0), turned by 90 degrees to (0, 6) and moved by (10,
    // 0), which gives (10, 6).
    EXPECT_NEAR(child.Position().x, 10.0f, 1e-5f);
    EXPECT_NEAR(child.Position().y, 6.0f, 1e-5f);
    EXPECT_NEAR(child.Position().z, 1.0f, 1e-5f);
    EXPECT_NEAR(child.WorldScale().x, 2.0f, 1e-5f);
}

TEST_F(SceneTest, ASceneChangeDestroysAllNodesButTheKeptOnes) {
    std::string loaded;
    Scenes::Define("Cave", [] { SceneNode::Create("rock"); });
    Scenes::Loaded().Add([&](const std::string& name) { loaded += name; });
    SceneNode::Create("old").Add<Teller>();
    SceneNode& kept = SceneNode::Create("kept");
    kept.KeepAcrossScenes();
    Scenes::Load("Cave");
    // Load only registers the wish. The old scene stays complete until the frame ends, so whoever
    // calls it can finish its work.
    EXPECT_NE(Scene::FindNode("old"), nullptr);
    SceneFrame(0.0);
    EXPECT_EQ(Scene::FindNode("old"), nullptr);
    EXPECT_EQ(Scene::FindNode("kept"), &kept);
    EXPECT_NE(Scene::FindNode("rock"), nullptr);
    EXPECT_EQ(loaded, "Cave");
    // Only the end is compared, as the old node still lives through the phases of that frame.
    EXPECT_TRUE(s_told.ends_with("old.disable old.destroy "));
}

TEST_F(SceneTest, NodesAddedToADestroyedNodeGoWithIt) {
    SceneNode& panel = SceneNode::Create("panel");
    SceneNode::Create("old row", &panel);
    panel.Destroy();
    // Must be harmless on a node that is already destroyed.
    panel.DestroyChildren();
    SceneNode& row = SceneNode::Create("row", &panel);
    row.Add<Teller>();
    // The parent still knows its new child, so code that is building a panel doesn't stumble, but
    // searches of the scene don't see it.
    EXPECT_EQ(panel.FindChild("row"), &row);
    EXPECT_NE(row.Get<Teller>(), nullptr) << "whoever builds it finds its parts";
    EXPECT_EQ(Scene::FindNode("row"), nullptr);
    SceneFrame();
    // It was never enabled, so there is no disable either.
    EXPECT_EQ(s_told, "row.create row.destroy ");
    EXPECT_EQ(Scene::FindNode("row"), nullptr);
}

// Its OnDestroy creates a new one.
class Phoenix : public Component {
public:
    void OnDestroy() override {
        // Each one that goes leaves another to be destroyed, so clearing the scene would never
        // finish without a limit.
        if (rises) SceneNode::Create("phoenix").Add<Phoenix>();
    }
    // Shared by all of them, so that one switch ends the chain.
    static inline bool rises = true;
};
// Asks for yet another scene while the old one closes.
class Restless : public Component {
public:
    void OnDestroy() override { Scenes::Load("Sea"); }
};

TEST_F(SceneTest, OnDestroyCannotPreventTheNextScene) {
    Scenes::Define("Cave", [] { throw std::runtime_error("no rocks"); });
    Scenes::Define("Sea", [] { SceneNode::Create("fish"); });
    SceneNode::Create("phoenix").Add<Phoenix>();
    SceneNode::Create("restless").Add<Restless>();
    Scenes::Load("Cave");
    SceneFrame();
    // The scene counts as active although its builder threw.
    EXPECT_EQ(Scenes::ActiveName(), "Cave");
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "no rocks"));
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "without end"));
    SceneFrame();
    // The wish from OnDestroy isn't lost: it is carried out one frame later.
    EXPECT_EQ(Scenes::ActiveName(), "Sea");
    EXPECT_NE(Scene::FindNode("fish"), nullptr);
    // Otherwise the reset in TearDown would meet the same chain again.
    Phoenix::rises = false;
}

TEST_F(SceneTest, TheFirstFrameComesWhilePaused) {
    class Stepper : public Component {
    public:
        void OnFirstFrame() override { s_told += "first "; }
        void OnFixedStep() override { s_told += "step "; }
    };
    Clock::SetScale(0.0f);
    SceneNode::Create("stepper").Add<Stepper>();
    SceneFrame(), SceneFrame();
    // With the clock stopped there are no fixed steps, but the first frame must not wait for them.
    EXPECT_EQ(s_told, "first ");
    Clock::SetScale(1.0f);
    SceneFrame(), SceneFrame();
    EXPECT_EQ(s_told, "first step step ");
}

// --- Routines ---

class Walker : public Component {
public:
    // Takes the name by value: a reference to the caller's temporary would be dead after the first
    // wait.
    Routine CoInner(std::string name) {
        s_told += name + "1 ";
        co_await NextFrame();
        s_told += name + "2 ";
    }
    Routine CoWalk(std::string name, double seconds) {
        // Writes ".gone" however the routine ends: by finishing, by being stopped or along with
        // its component.
        const ScopeExit goodbye([name] { s_told += name + ".gone "; });
        s_told += name + ".start ";
        co_await CoInner(name + ".in");
        co_await Seconds(seconds);
        s_told += name + ".end ";
    }
    Routine CoFail() {
        co_await NextFrame();
        throw std::runtime_error("lost the way");
    }
    Routine CoCatch() {
        try {
            // An exception in the awaited routine comes out here, as from an ordinary call.
            co_await CoFail();
        } catch (const std::exception&) {
            s_told += "caught ";
        }
    }
    Routine CoFollow() {
        // A routine of its own, which is awaited through its handle and not as part of this one.
        const RoutineHandle other = Start(CoInner("b"));
        co_await Until(other);
        s_told += "followed ";
    }
    Routine CoStopAll() {
        const ScopeExit goodbye([] { throw std::runtime_error("no time to tidy up"); });
        // Stops this routine, too, while it is running. It goes on to its next wait and ends
        // there, so "never" isn't written.
        StopRoutines();
        co_await NextFrame();
        s_told += "never ";
    }
    Routine CoWaitForNothing() {
        // The count lives in the function itself: the first question is answered with no, the
        // second throws.
        const std::function<bool()> ask = [asked = 0]() mutable {
            if (++asked > 1) throw std::runtime_error("lost patience");
            return false;
        };
        co_await Until(ask);
    }
    Routine CoEndItself() {
        const ScopeExit goodbye([] { s_told += "cleaned "; });
        co_await NextFrame();
        // Ends this routine, but only at its next wait, which is why "still" is written.
        SetEnabled(false);
        s_told += "still ";
        co_await NextFrame();
        s_told += "never ";
    }
};

TEST_F(SceneTest, RoutinesRunAcrossFrames) {
    Walker& walker = SceneNode::Create("walker").Add<Walker>();
    const RoutineHandle walk = walker.Start(walker.CoWalk("a", 0.05));
    // Start runs the routine at once up to its first wait, here the one inside CoInner.
    EXPECT_EQ(s_told, "a.start a.in1 ");
    SceneFrame();
    EXPECT_EQ(s_told, "a.start a.in1 a.in2 ");
    Clock::SetScale(0.0f);
    // Waiting for seconds follows the scaled clock, so 20 frames at a scale of zero bring the end
    // no closer.
    for (int i = 0; i < 20; ++i) SceneFrame();
    EXPECT_TRUE(walk.IsRunning());
    Clock::SetScale(1.0f);
    for (int i = 0; i < 4; ++i) SceneFrame();
    // "gone" follows "end", as the clean-up runs when the routine returns.
    EXPECT_EQ(s_told, "a.start a.in1 a.in2 a.end a.gone ");
    EXPECT_FALSE(walk.IsRunning());
}

TEST_F(SceneTest, RoutinesCleanUpHoweverTheyEnd) {
    Walker& walker = SceneNode::Create("walker").Add<Walker>();
    RoutineHandle stopped = walker.Start(walker.CoWalk("a", 1.0));
    stopped.Stop();
    EXPECT_EQ(s_told, "a.start a.in1 a.gone ");

    s_told.clear();
    walker.Start(walker.CoWalk("b", 1.0));
    walker.Node().SetActive(false);
    EXPECT_EQ(s_told, "b.start b.in1 b.gone ");
    // Brings back the component but not its routine; the next one needs an active node.
    walker.Node().SetActive(true);

    s_told.clear();
    walker.Start(walker.CoEndItself());
    // In the first frame it switches itself off. The second shows that nothing comes back.
    SceneFrame(), SceneFrame();
    EXPECT_EQ(s_told, "still cleaned ");
    walker.SetEnabled(true);

    s_told.clear();
    walker.Start(walker.CoCatch());
    SceneFrame();
    EXPECT_EQ(s_told, "caught ");
    // Nobody awaits this one, so its exception ends up in the log.
    walker.Start(walker.CoFail());
    SceneFrame();
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "lost the way"));

    s_told.clear();
    walker.Start(walker.CoWalk("c", 1.0));
    walker.Node().Destroy();
    SceneFrame();
    EXPECT_EQ(s_told, "c.start c.in1 c.gone ");
}

TEST_F(SceneTest, RoutinesCanWaitForAndStopEachOther) {
    Walker& walker = SceneNode::Create("walker").Add<Walker>();
    walker.Start(walker.CoFollow());
    walker.Start(walker.CoWalk("a", 0.05));
    SceneFrame();
    // The follower was started first but finishes last, without losing a frame after the end of
    // the other.
    EXPECT_EQ(s_told, "b1 a.start a.in1 b2 a.in2 followed ") << "in the frame in which the other one ends";

    s_told.clear();
    const RoutineHandle stopper = walker.Start(walker.CoStopAll());
    // Already over when Start returns, because it stopped itself before its first wait.
    EXPECT_FALSE(stopper.IsRunning());
    EXPECT_EQ(s_told, "a.gone ");
    // An exception from a clean-up is logged as well and doesn't spread to whoever stopped the
    // routine.
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "no time to tidy up"));

    const RoutineHandle impatient = walker.Start(walker.CoWaitForNothing());
    SceneFrame();
    EXPECT_FALSE(impatient.IsRunning());
    EXPECT_TRUE(Log::Contains(Log::Level::Error, "lost patience"));
}

TEST_F(SceneTest, DelayedActionsAndPendingResults) {
    MainThread::Post([] { throw std::runtime_error("bad news"); });
    int ran = 0;
    MainThread::Post([&] { ran = -1; });
    SceneFrame();
    // Sets the counter back to 0 for the delayed actions below.
    EXPECT_EQ(std::exchange(ran, 0), -1) << "the second one runs all the same";
    Delayed::Run(0.0, [&] { ran += 1; });
    Delayed::Run(0.03, [&] { ran += 10; });
    // Without a function there is nothing to run, and this must do no harm.
    Delayed::Run(0.03, nullptr);
    // A delay of zero runs at once, before any frame.
    EXPECT_EQ(ran, 1);
    SceneFrame(), SceneFrame();
    EXPECT_EQ(ran, 11);

    const Pending<int> pending;
    EXPECT_TRUE(pending.Complete(1));
    // The first result stands; later ones are refused and change nothing.
    EXPECT_FALSE(pending.Complete(2));
    EXPECT_EQ(pending.Result(), 1);
}

// --- Shared state and neighbours ---

struct Roster {
    std::vector<std::string> names{"first"};
};
// Made afresh for each scene, whereas the value of s_price outlasts the scene and goes back to 7
// only with World::Reset.
SceneState<Roster> s_roster;
ProcessState<int> s_price{[] { return 7; }};

TEST_F(SceneTest, SharedStateEndsWithItsSceneOrWithTheTest) {
    class Leaver : public Component {
    public:
        void OnDestroy() override { s_told += s_roster->names.back(); }
    };
    // Writes the size of the roster that the new scene sees: 1, as the added name went with the
    // old one.
    Scenes::Define("next", [] { s_told += " " + std::to_string(s_roster->names.size()); });
    SceneNode::Create("leaver").Add<Leaver>();
    s_roster->names.push_back("second");
    *s_price = 9;

    Scenes::Load("next");
    SceneFrame();
    EXPECT_EQ(s_told, "second 1");  // the last callbacks still find it, the next scene a new one
    EXPECT_EQ(*s_price, 9);
    // Emptied so that the size of 1 below can only come from a new roster.
    s_roster->names.clear();
    World::Reset();
    EXPECT_EQ(s_roster->names.size(), 1u);
    EXPECT_EQ(*s_price, 7);
}

TEST_F(SceneTest, ANeighbourIsFoundOnceItIsAdded) {
    class Seeker : public Component {
    public:
        Neighbour<IGreeter> greeter{*this};
    };
    SceneNode& node = SceneNode::Create("node");
    const Seeker& seeker = node.Add<Seeker>();
    // Finding nothing must not be remembered, or the Teller added next would stay unnoticed.
    EXPECT_FALSE(seeker.greeter);
    Teller& first = node.Add<Teller>();
    EXPECT_EQ(seeker.greeter->Greet(), "node");
    Teller& second = node.Add<Teller>();
    // A later match doesn't replace the one already found.
    EXPECT_EQ(seeker.greeter.Get(), &first);
    first.Destroy();
    // The change comes with Destroy itself, before any frame has ended.
    EXPECT_EQ(seeker.greeter.Get(), &second);
}

}  // namespace
