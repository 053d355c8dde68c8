// Leaves a mark on the ground. The next cast moves the player back to it, also through walls, and removes it.
#include "Audio/SkillAudio.h"
#include "Battle/Skills/MarkReturnState.h"
#include "Battle/Skills/SkillCast.h"
#include "Battle/Skills/TeleportVfx.h"

namespace {

// Switches between two actions: without a mark, a cast leaves one where it starts; with a mark, it
// moves the player there and takes the mark away. What is remembered between casts lies in a
// MarkReturnState on the player, which holds the place and the ReturnMark in the scene. SetMark
// and ClearMark change the two together.
constexpr float ReturnTintSeconds = 0.35f;
constexpr Color MarkTint{0.95f, 0.82f, 0.42f};
constexpr TeleportVfx Look{
    .vanish = {SkillId::MarkReturn, "cast", {.tint = MarkTint, .order = 72, .mostFrames = 8}},
    .arrive = {SkillId::MarkReturn, "arrive", {.tint = MarkTint, .order = 74, .mostFrames = 8}},
    .lineStart = {0.75f, 0.55f, 1.0f, 0.85f},
    .lineEnd = {1.0f, 0.82f, 0.35f, 0.95f},
    .ghost = {0.85f, 0.65f, 1.0f, 0.85f},
};
constexpr SkillPhase Placing{SkillId::MarkReturn, "place", {.tint = MarkTint, .order = 48, .mostFrames = 8}};
constexpr SkillPhase Dissolve{SkillId::MarkReturn, "dissolve", {.tint = MarkTint, .order = 47, .mostFrames = 8}};
constexpr SkillPhase Core{SkillId::MarkReturn, "mark", {.tint = MarkTint, .order = 46, .mostFrames = 1}};
constexpr SkillPhase Glow{
    SkillId::MarkReturn, "glow", {.tint = {0.78f, 0.58f, 1.0f, 0.88f}, .order = 44, .mostFrames = 1}};
constexpr SkillPhase OuterGlow{
    SkillId::MarkReturn, "glow", {.tint = {0.85f, 0.65f, 1.0f, 0.42f}, .order = 43, .mostFrames = 1}};

}  // namespace

// Grows on the ground, turns slowly, and dissolves when it is used.
class ReturnMark : public Component {
public:
    void OnCreate() override {
        Core.LoopOn(SceneNode::Create("Core", &Node()), Width);
        Glow.LoopOn(SceneNode::Create("Glow", &Node()), Width * 1.38f);
        OuterGlow.LoopOn(SceneNode::Create("OuterGlow", &Node()), Width * 1.62f);
        // Starts at nothing, so that the mark isn't seen at full size before the first frame.
        Node().SetLocalScale(0.0f);
    }
    void OnFrame() override {
        _age += Clock::Delta();
        // Half size at 0.13 s and full size at 0.26 s. The age goes on growing, so this relies on
        // SmoothStep holding its end value.
        Node().SetLocalScale(Math::SmoothStep(0.0f, 1.0f, _age / GrowSeconds));
        Node().Turn(DegreesPerSecond * Clock::Delta());
    }
    void BeginDissolve() {
        // Played at the place and not on the node, which is destroyed right after.
        Dissolve.Play(Node().Position());
        Node().Destroy();
    }

private:
    static constexpr float Width = 2.85f, GrowSeconds = 0.26f, DegreesPerSecond = 18.0f;
    float _age = 0.0f;
};

void MarkReturnState::SetMark(Vector2 place) {
    // Comes first, so that an older mark dissolves and only one is left. It also empties the
    // place, which therefore has to be set after it.
    ClearMark();
    _place = place;
    SceneNode& node = SceneNode::Create("MarkReturnAnchor");
    node.SetPosition(place);
    _mark = node.Add<ReturnMark>();
    Placing.Play(place);
}

void MarkReturnState::ClearMark() {
    if (_mark) _mark->BeginDissolve();
    _mark = nullptr;
    _place.reset();
}

namespace {

void OnCast(const SkillCast& cast) {
    auto& state = cast.Player->GetOrAdd<MarkReturnState>();
    if (!state.HasMark()) {
        SkillAudio::PlayMarkPlace();
        return state.SetMark(cast.Origin);
    }
    SkillAudio::PlayMarkTeleport();
    const Vector2 place = state.Place();
    Look.PlayVanish(*cast.Player, cast.Origin, place);
    // Sets the position directly, with no look at the map, so walls between don't matter.
    cast.Player->SetPosition(place);
    Look.PlayArrive(*cast.Player, place, ReturnTintSeconds);
    // Without this the next cast would return here again instead of placing a new mark.
    state.ClearMark();
}

}  // namespace

const ActiveSkill SkillCasts::MarkReturn = {.Cast = OnCast};
