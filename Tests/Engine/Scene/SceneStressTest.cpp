// Thousands of frames in which every callback does something at random to the scene: makes, destroys, moves, renames and
// switches nodes and components, also on what has just been destroyed. After each frame a naive recount must agree with
// everything that the scene answers from its indexes; the address sanitizer watches the rest.
#include <gtest/gtest.h>

#include <map>

#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Scene/Delayed.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Scene/World.h"

namespace {

// Counts destroyed nodes that are still in memory, too. At the limit Stir makes no more, which
// keeps the recount after each frame affordable.
constexpr size_t MostNodes = 250;
// Six names for up to 250 nodes, so duplicates are the rule. One name is the beginning of another,
// one isn't ASCII, and one contains a slash, which must not be taken for a path.
const std::vector<std::string> Names{"Hero", "Bar", "图标", "Bar2", "Shot", "Hero/Arm"};

struct Chaos {
    SeededRandom random{1};
    std::vector<SceneNode*> nodes;  // all in memory: those destroyed in this frame too, as on a call stack
    int depth = 0;
    int64_t actions = 0;
};
// The callbacks have no other way to the state of the running test. It must be set as long as a
// node with a Witness or Meddler exists, since their destructors and callbacks use it.
Chaos* s_chaos = nullptr;
void Stir();

// Tells when the memory of a node goes.
class Witness : public Component {
public:
    // Keeps Stir from picking a node whose memory is gone. A node that is merely destroyed stays
    // in the list.
    ~Witness() override { std::erase(s_chaos->nodes, &Node()); }
    void OnCreate() override { s_chaos->nodes.push_back(&Node()); }
};

// Not a Component itself, so the searches for it have to find components by an interface.
struct IMark {
    virtual ~IMark() = default;
};

// Counts its own callbacks, and changes the scene at random in all of them.
class Meddler : public Component {
public:
    // Whatever happened in between, a component must have been created and destroyed exactly once
    // and be switched off by now.
    ~Meddler() override {
        EXPECT_EQ(created, 1);
        EXPECT_EQ(destroyed, 1);
        EXPECT_FALSE(isOn);
    }
    void OnCreate() override { ++created, Stir(); }
    void OnEnable() override {
        // The flag changes before Stir, which may switch off this very component and so call
        // OnDisable while this callback is still running.
        EXPECT_FALSE(std::exchange(isOn, true));
        Stir();
    }
    void OnFirstFrame() override { EXPECT_EQ(++started, 1), Live(); }
    void OnFixedStep() override { Live(); }
    void OnFrame() override { Live(); }
    void OnLateFrame() override { Live(); }
    void OnDisable() override {
        EXPECT_TRUE(std::exchange(isOn, false));
        Stir();
    }
    void OnDestroy() override {
        EXPECT_FALSE(isOn);
        ++destroyed;
        Stir();
    }
    Routine CoMeddle() {
        // Stir also runs when the routine is stopped halfway, so the scene changes even while
        // routines are being torn down.
        const ScopeExit cleanUp([] { Stir(); });
        for (int i = 0; i < 4; ++i) {
            // Stir may have switched the component off in the round before; then the routine must
            // not come back from its wait.
            EXPECT_TRUE(isOn && !IsDestroyed());
            Stir();
            co_await NextFrame();
        }
        // A stop during this wait has to unwind both routines, each with its own clean-up.
        co_await CoRest();
    }
    Routine CoRest() {
        const ScopeExit cleanUp([] { Stir(); });
        co_await Seconds(0.05);
        Stir();
    }

private:
    void Live() {
        // Holds for every phase: no callback before the first frame, and none on a component that
        // is off, destroyed or on an inactive node.
        EXPECT_TRUE(isOn && started == 1 && !IsDestroyed() && Node().IsActive());
        // Only one call in eight changes something, as these callbacks come for each component in
        // each frame.
        if (s_chaos->random.Next(8) == 0) Stir();
    }
    int created = 0, started = 0, destroyed = 0;
    bool isOn = false;
};
// IMark is the second base, so its pointer differs from that of the component, and the searches
// must convert it properly.
class MarkedMeddler : public Meddler, public IMark {
public:
    static constexpr int Order = -3;
};

void AddSomething(SceneNode& node) {
    switch (s_chaos->random.Next(5)) {
        case 0: node.Add<MarkedMeddler>(); break;
        case 1: node.Add<BoxCollider>(); break;
        case 2: node.Add<PhysicsBody>(); break;
        // Takes 3 and 4, so a plain Meddler is twice as likely as each of the others.
        default: node.Add<Meddler>();
    }
}

// Does one random thing. The callbacks that it causes do so, too, up to three levels deep.
void Stir() {
    Chaos& chaos = *s_chaos;
    // Calls at depth 0, 1 and 2 act, a fourth one inside them returns. Without this limit one deed
    // could set off an endless chain.
    if (chaos.depth > 2) return;
    ++chaos.depth;
    ++chaos.actions;
    SeededRandom& random = chaos.random;
    // Returns a copy, which stays valid when a callback changes the list later on. The list must
    // not be empty.
    const auto oneOf = [&](const auto& list) {
        return list[static_cast<size_t>(random.Next(static_cast<int>(list.size())))];
    };
    const auto any = [&]() -> SceneNode* { return chaos.nodes.empty() ? nullptr : oneOf(chaos.nodes); };
    const auto name = [&] { return oneOf(Names); };
    SceneNode* node = any();
    const int deed = random.Next(20);
    // Five of the twenty deeds make a node, and so does every call while there is none.
    if (!node || deed < 5) {
        if (chaos.nodes.size() < MostNodes) {
            SceneNode& made = SceneNode::Create(name(), random.Next(3) == 0 ? nullptr : node);
            // Comes first: AddSomething can already run callbacks that pick or destroy this node,
            // so it has to be in the list by then.
            made.Add<Witness>();
            AddSomething(made);
        }
    } else {
        Meddler* meddler = node->Get<Meddler>();
        switch (deed) {
            case 5: node->Destroy(); break;
            case 6: node->DestroyChildren(); break;
            case 7: node->DestroyAfter(0.05f); break;
            case 8: node->SetActive(false); break;
            case 9:
            case 10: node->SetActive(true); break;
            case 11: node->SetName(name()); break;
            case 12: node->SetTag(random.Next(2) == 0 ? "Player" : ""); break;
            case 13:
            // The index goes up to 4 and may lie beyond the last sibling.
            case 14: node->SetSiblingIndex(random.Next(5)); break;
            case 15: AddSomething(*node); break;
            case 16:
                if (meddler) meddler->SetEnabled(!meddler->IsEnabled());
                break;
            case 17:
                if (meddler) random.Next(2) == 0 ? meddler->Destroy() : meddler->StopRoutines();
                break;
            case 18:
                // CoMeddle expects at its very start that its component is on.
                if (meddler && meddler->IsActive()) meddler->Start(meddler->CoMeddle());
                break;
            case 19:
                if (PhysicsBody* body = node->Get<PhysicsBody>()) body->MoveTo({random.NextFloat() * 5.0f, 0.0f});
                // Comes back later from outside the current callbacks, as a call of its own.
                Delayed::Run(0.03, Stir);
                break;
            default: break;
        }
    }
    --chaos.depth;
}

// --- The recount ---

void Collect(SceneNode& node, std::vector<SceneNode*>& found) {
    // Parents come before their children. A failed assertion only leaves this call; the loop of
    // the test stops on HasFailure.
    found.push_back(&node);
    for (int i = 0; i < node.ChildCount(); ++i) {
        SceneNode& child = node.Child(i);
        ASSERT_EQ(child.Parent(), &node);
        ASSERT_EQ(child.SiblingIndex(), i);
        ASSERT_EQ(child.IsActive(), child.IsActiveSelf() && node.IsActive());
        Collect(child, found);
    }
}

void Compare() {
    std::vector<SceneNode*> all;
    for (SceneNode* root : Scene::RootNodes()) {
        ASSERT_EQ(root->IsActive(), root->IsActiveSelf());
        Collect(*root, all);
    }
    // Ids grow with age, so the oldest node comes first, and the searches are expected to prefer
    // it.
    std::ranges::sort(all, {}, [](const SceneNode* node) { return node->Id(); });
    std::map<std::string, SceneNode*> first;
    SceneNode* player = nullptr;
    std::vector<IMark*> marks;
    for (SceneNode* node : all) {
        ASSERT_FALSE(node->IsDestroyed());
        if (!node->IsActive()) continue;
        // Keeps the first entry of a name, which is its oldest active node.
        first.emplace(node->Name(), node);
        if (!player && node->Tag() == "Player") player = node;
        for (IMark* mark : node->GetAll<IMark>()) marks.push_back(mark);
    }
    // A cast across to the other base class, as IMark knows nothing of Component.
    const auto ageOf = [](IMark* mark) { return dynamic_cast<Component*>(mark)->Id(); };
    std::ranges::sort(marks, {}, ageOf);

    // For a name without an active node, first[name] adds a null pointer, just what FindNode
    // should answer.
    for (const std::string& name : Names) ASSERT_EQ(Scene::FindNode(name), first[name]) << name;
    ASSERT_EQ(Scene::FindByTag("Player"), player);
    ASSERT_EQ(Scene::FindAll<IMark>(), marks);
    ASSERT_EQ(Scene::Find<IMark>(), marks.empty() ? nullptr : marks.front());

    // Whatever is still in memory is in the scene, unless it was destroyed while the next scene was built.
    std::vector<SceneNode*> known = s_chaos->nodes;
    // Climbs until it meets a destroyed node or runs out of parents. A node under a destroyed one
    // is left out like the destroyed one itself.
    std::erase_if(known, [](const SceneNode* node) {
        while (node && !node->IsDestroyed()) node = node->Parent();
        return node != nullptr;
    });
    std::ranges::sort(known, {}, [](const SceneNode* node) { return node->Id(); });
    // These nodes come from Delayed::Run and have no Witness, so they are missing from the other
    // list.
    std::erase_if(all, [](const SceneNode* node) { return node->Name() == "DelayedAction"; });
    // Fails both ways: for a node that is in memory but has dropped out of the scene, and for one
    // in the scene that nobody counted.
    ASSERT_EQ(all, known);
}

class SceneStress : public testing::TestWithParam<uint32_t> {};

TEST_P(SceneStress, IndexesAgreeWithARecount) {
    World::Reset();
    Log::Clear();
    Chaos chaos{.random = SeededRandom(GetParam())};
    s_chaos = &chaos;
    Scenes::Define("Next", [] { Stir(); });
    for (int frame = 0; frame < 1000 && !HasFailure(); ++frame) {
        // Frames of 0.016, 0.036 and 0.056 seconds in turn, so the number of fixed steps varies.
        World::BeginFrame(0.016 + 0.02 * (frame % 3));
        for (int i = 0; i < 3; ++i) Stir();
        World::RunFixedSteps();
        World::RunFrame();
        World::RunLate();
        // Ten times in a full run, at frames 99, 199 and so on up to 999.
        if (frame % 100 == 99) Scenes::Load("Next");
        World::EndFrame();
        Compare();
    }
    // Has to come before s_chaos is cleared, as the last callbacks and destructors still use it.
    World::Reset();
    // The loop itself accounts for 3,000 actions only; the rest must come from callbacks, so this
    // fails if they stop running.
    EXPECT_GT(chaos.actions, 10000);
    EXPECT_FALSE(Log::Contains(Log::Level::Error, ""));
    s_chaos = nullptr;
}
INSTANTIATE_TEST_SUITE_P(Seeds, SceneStress, testing::Values(1u, 2u));

}  // namespace
