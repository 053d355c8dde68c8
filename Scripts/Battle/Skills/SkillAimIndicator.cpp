/*
 * Draws the aim of the skill that the player is holding. OnCreate builds a band and a ground disc
 * once, both hidden; OnLateFrame asks the SkillController for the aim state, switches on the shape
 * whose table has a row for the skill, and lets ShowBand or ShowGround fit it to the current
 * values. It also steers the camera framing for the long snipe.
 */
#include "Battle/Skills/SkillAimIndicator.h"

#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Skills/SkillController.h"
#include "Engine/Graphics/LineView.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/RingView.h"

namespace {

constexpr float Depth = -0.04f;
constexpr float Taper = 0.88f;
constexpr float FramingMinOrthoMul = 1.35f, FramingRestoreDelay = 0.35f;
constexpr float EdgeWidth = 0.14f, CoreWidth = 0.1f, CapWidth = 0.12f;
constexpr float RingWidth = 0.12f, CrossWidth = 0.06f, CrossShare = 0.55f;
constexpr int DiscPoints = 32;

template <class View>
View* AddPart(SceneNode& parent, const char* name, int order) {
    auto& view = SceneNode::Create(name, &parent).Add<View>();
    view.SetSortingOrder(order);
    return &view;
}

LineView* AddLine(SceneNode& parent, const char* name, int order) {
    auto* line = AddPart<LineView>(parent, name, order);
    // Points are relative to the parent, so moving the band or the ground node moves its lines
    // along.
    line->SetInWorldSpace(false);
    line->SetRoundness(4, 0);
    return line;
}

void DrawLine(LineView& line, std::initializer_list<Vector2> points, float width, float endWidth, Color color) {
    std::vector<Vector3> places;
    for (const Vector2 point : points) places.emplace_back(point, 0.0f);
    line.SetPoints(places);
    line.SetWidth(width, endWidth);
    line.SetColors(color, color);
}

// Pulses, so that it stands out from the ground.
float Pulse(float rest, float beat) { return rest + (1.0f - rest) * std::sin(beat * static_cast<float>(Clock::Now())); }
Color Faded(Color color, float pulse) { return color.WithAlpha(color.a * pulse); }

}  // namespace

void SkillAimIndicator::OnCreate() {
    // Created without a parent, so it doesn't turn or go with the player; OnDestroy has to remove
    // it, and the ground node likewise.
    SceneNode& band = SceneNode::Create("AimDirBand");
    _fill = AddPart<MeshView>(band, "Fill", 38);
    _edgeLeft = AddLine(band, "EdgeL", 41);
    _edgeRight = AddLine(band, "EdgeR", 41);
    _core = AddLine(band, "Core", 42);
    _endCap = AddLine(band, "EndCap", 43);
    band.SetActive(false);
    _band = band;

    SceneNode& ground = SceneNode::Create("AimGroundZone");
    _disc = AddPart<MeshView>(ground, "Fill", 37);
    _ring = AddPart<RingView>(ground, "Ring", 40);
    _ring->SetWidth(RingWidth);
    _crossH = AddLine(ground, "CrossH", 40);
    _crossV = AddLine(ground, "CrossV", 40);
    ground.SetActive(false);
    _ground = ground;
}

void SkillAimIndicator::OnDestroy() {
    if (_band) _band->Destroy();
    if (_ground) _ground->Destroy();
}

void SkillAimIndicator::OnLateFrame() {
    const bool isAiming = _skills && _skills->IsAiming() && !_skills->IsInputBlocked();
    // Without an aim the state is empty and its skill is None. Both lookups then give null, which
    // hides both shapes below.
    const SkillAimState aim = isAiming ? _skills->GetAimState() : SkillAimState{};
    const auto* band = SkillAimHelper::DirectionAimOf(aim.Skill);
    const auto* ground = SkillAimHelper::GroundAimOf(aim.Skill);
    _band->SetActive(band);
    _ground->SetActive(ground);
    if (CameraFollow* follow = isAiming ? CameraFollow::Main() : nullptr) {
        // The snipe's framing is renewed each frame with the current direction and range, while
        // aiming another skill lets it go.
        if (aim.Skill == SkillId::UltraSnipe) {
            follow->HoldDirectionalSpellFraming(aim.Direction, aim.Range, CameraFollow::HoldUntilReleased,
                                                FramingMinOrthoMul);
        } else {
            follow->ReleaseSpellFraming(FramingRestoreDelay);
        }
    }
    if (band) ShowBand(aim, *band);
    if (ground) ShowGround(aim, *ground);
}

// Begins at the player's drawn position, which moves smoothly.
void SkillAimIndicator::ShowBand(const SkillAimState& aim, const SkillAimHelper::DirectionAim& look) {
    _band->SetPosition(Vector3{Vector2(Node().DrawnPosition()), Depth});
    const float pulse = Pulse(0.82f, 8.5f);
    const Color fill = Faded(look.fill, pulse), edge = Faded(look.edge, pulse), core = Faded(look.core, pulse);
    // The side vector is half the band's width. Aiming along (1, 0) with range 9.6 and half width
    // 0.58 puts the corners at x 0 and 9.6 and y 0.58 and -0.58.
    const Vector2 end = aim.Direction * aim.Range, side = aim.Direction.Perpendicular() * aim.HalfWidth;

    Mesh& mesh = _fill->Edit();
    mesh.Clear();
    // Vertices 0 and 1 are the near corners, 2 and 3 the far ones. The two triangles below share
    // the edge from 1 to 2 and wind the same way, so changing this order means changing the
    // indices.
    for (const Vector2 corner : {side, -side, end + side, end - side}) mesh.vertices.push_back({corner, {}, fill});
    mesh.indices = {0, 2, 1, 1, 2, 3};

    DrawLine(*_edgeLeft, {side, end + side}, EdgeWidth, EdgeWidth * Taper, edge);
    DrawLine(*_edgeRight, {-side, end - side}, EdgeWidth, EdgeWidth * Taper, edge);
    DrawLine(*_core, {Vector2{}, end}, CoreWidth, CoreWidth * Taper, core);
    // Makes an arrowhead that starts 0.25 before the end at 55% of the half width. Its tip lies
    // 0.18 past the range, at 9.78 for a range of 9.6.
    const Vector2 capBase = end - aim.Direction * 0.25f, capSide = side * 0.55f;
    DrawLine(*_endCap, {capBase + capSide, end + aim.Direction * 0.18f, capBase - capSide}, CapWidth, CapWidth, edge);
}

void SkillAimIndicator::ShowGround(const SkillAimState& aim, const SkillAimHelper::GroundAim& look) {
    _ground->SetPosition(Vector3{aim.GroundPoint, Depth});
    const float pulse = Pulse(0.85f, 7.0f);
    const Color ring = Faded(look.ring, pulse);
    // Radius and pulsing colour are part of the mesh, so it is built anew each frame.
    _disc->SetMesh(Mesh::Disc(aim.Radius, DiscPoints, Faded(look.fill, pulse)));
    _ring->SetRadius(aim.Radius);
    _ring->SetColor(ring);
    // The cross stays inside the ring: a radius of 2 gives arms of 1.1.
    const float arm = CrossShare * aim.Radius;
    DrawLine(*_crossH, {{-arm, 0.0f}, {arm, 0.0f}}, CrossWidth, CrossWidth * Taper, ring);
    DrawLine(*_crossV, {{0.0f, -arm}, {0.0f, arm}}, CrossWidth, CrossWidth * Taper, ring);
}
