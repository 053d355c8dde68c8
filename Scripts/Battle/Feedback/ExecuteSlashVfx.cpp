/*
 * Draws a short horizontal cut from two lines, a wide red glow and a narrow bright core, over the
 * middle of a unit. PlayOn measures the unit once and creates a node of its own, so the cut stays
 * in place even if the unit moves or vanishes. After that OnLateFrame ages it, redraws it and
 * finally destroys the node.
 */
#include "Battle/Feedback/ExecuteSlashVfx.h"

#include <algorithm>
#include <array>

#include "Battle/Feedback/CombatSoftParticle.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Graphics/LineView.h"

namespace {

constexpr float Duration = 0.24f;
constexpr float GlowWidth = 0.36f, CoreWidth = 0.12f, ThinnestLine = 0.01f;
constexpr float LengthMul = 1.32f, MinHalfLength = 0.7f;  // of half the body's width
constexpr float TowardsViewer = 0.03f;
constexpr int SortingOrder = 92;
constexpr Color GlowColor{0.85f, 0.06f, 0.04f, 0.95f};
constexpr Color CoreColor{1.0f, 0.98f, 0.94f};
constexpr float SwellingShare = 0.18f;  // of its life, before it thins out

// Grows from 0.72 to 1.08 in the first 18 percent of its life, then shrinks evenly to 0.15 at the
// end.
float WidthFactor(float age) {
    if (age < SwellingShare) return 0.72f + 0.36f * age / SwellingShare;
    return 1.08f - 0.93f * std::min((age - SwellingShare) / (1.0f - SwellingShare), 1.0f);
}

void Show(LineView& line, float width, Color color, float alpha) {
    line.SetWidth(std::max(width, ThinnestLine), std::max(width, ThinnestLine));
    const Color faded = color.WithAlpha(color.a * alpha);
    line.SetColors(faded, faded);
}

}  // namespace

void ExecuteSlashVfx::PlayOn(const SceneNode& unit) {
    const Vector3 center = UnitBody::Center(&unit) - Vector3{0.0f, 0.0f, TowardsViewer};
    // A body 2 units wide gives 1.32 to each side; one of 1 unit would give 0.66 and is raised to
    // 0.7.
    const float halfLength = std::max(UnitBody::EstimateWidth(&unit) * 0.5f * LengthMul, MinHalfLength);
    SceneNode& node = SceneNode::Create("ExecuteSlash");
    node.SetPosition(center);
    auto& slash = node.Add<ExecuteSlashVfx>();
    const Vector3 half{halfLength, 0.0f, 0.0f};
    // Relies on Add having run OnCreate, which makes both lines.
    for (const Ref<LineView>& line : {slash._glow, slash._core}) {
        line->SetPoints(std::array{center - half, center + half});
    }
    // OnLateFrame adds time before it draws, so the state at age 0 has to be drawn here.
    slash.Draw();
}

void ExecuteSlashVfx::OnCreate() {
    _glow = AddLine("Glow", SortingOrder);
    _core = AddLine("Core", SortingOrder + 1);
}

LineView& ExecuteSlashVfx::AddLine(const char* name, int sortingOrder) {
    auto& line = SceneNode::Create(name, &Node()).Add<LineView>();
    line.SetRoundness(4, 2);
    line.SetMaterial(CombatSoftParticle::AdditiveMaterial());
    line.SetSortingOrder(sortingOrder);
    return line;
}

void ExecuteSlashVfx::OnLateFrame() {
    _elapsed += Clock::RealDelta();
    if (_elapsed >= Duration) return Node().Destroy();
    Draw();
}

void ExecuteSlashVfx::Draw() {
    const float age = _elapsed / Duration;
    // Fades slowly at first: at half its life it still has 0.75 of its opacity.
    const float alpha = 1.0f - age * age;
    Show(*_glow, GlowWidth * WidthFactor(age), GlowColor, alpha * 0.9f);
    Show(*_core, CoreWidth * WidthFactor(age), CoreColor, alpha);
}
