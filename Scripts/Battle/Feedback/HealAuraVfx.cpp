/*
 * Counts for each unit how many areas heal it and runs one particle system on a child node while
 * that count is above zero; the system is built on demand, then reused.
 */
#include "Battle/Feedback/HealAuraVfx.h"

#include "Engine/Graphics/ParticleSystem.h"

namespace {

constexpr const char* ChildName = "HealAuraParticles";
constexpr Vector3 Place{0.0f, -0.14f, -0.02f};
constexpr int SortingOrder = 52;
constexpr float MotesPerSecond = 42.0f;
constexpr int MostMotes = 140;

// Squares look like the pixels of the units' pictures. Soft dots of this size would hardly be seen.
const MaterialPtr& PlainSquares() {
    // Made at the first call and never freed, so no destructor runs for it at program exit.
    static const MaterialPtr& s_squares = *new MaterialPtr(Material::Alpha());
    return s_squares;
}

}  // namespace

ParticleSystem& HealAuraVfx::Motes() {
    if (_motes) return *_motes;
    SceneNode& node = SceneNode::Create(ChildName, &Node());
    node.SetLocalPosition(Place);
    auto& motes = node.Add<ParticleSystem>();
    motes.scaleWithParents = true;  // around the whole body, however large it is
    motes.duration = 1.0f;
    // With a lifetime of 0.58 seconds, about 42 * 0.58 = 24 motes live at once, far below
    // MostMotes.
    motes.rate = MotesPerSecond;
    motes.maxParticles = MostMotes;
    motes.shape = {.kind = ParticleShape::Kind::Circle, .radius = 0.36f, .randomDirection = 0.1f};
    motes.lifetime = 0.58f;
    motes.speed = {0.22f, 0.62f};
    motes.size = {0.045f, 0.11f};
    motes.velocity = ParticleVelocity{.x = {-0.12f, 0.12f}, .y = {0.35f, 0.95f}};
    motes.color = {{0.38f, 0.98f, 0.52f, 0.92f}, {0.52f, 1.0f, 0.62f, 0.88f}};
    motes.colorOverLife =
        Gradient({{0.0f, {0.35f, 0.95f, 0.48f}}, {0.55f, {0.55f, 1.0f, 0.62f}}, {1.0f, {0.42f, 0.88f, 0.52f}}},
                 {{0.0f, 0.0f}, {0.08f, 0.95f}, {0.5f, 0.62f}, {1.0f, 0.0f}});
    motes.SetMaterial(PlainSquares());
    motes.SetSortingOrder(SortingOrder);
    _motes = motes;
    return motes;
}

void HealAuraVfx::RegisterOn(SceneNode* unit) {
    if (!unit) return;
    auto& aura = unit->GetOrAdd<HealAuraVfx>();
    ++aura._activeSources;
    aura.Motes().Play();
}

void HealAuraVfx::UnregisterOn(SceneNode* unit) {
    auto* aura = unit ? unit->Get<HealAuraVfx>() : nullptr;
    // Zero is tested before the count is lowered, so a surplus call can't make it negative. With
    // two areas, the first call goes from 2 to 1 and returns; the second reaches 0 and clears the
    // motes.
    if (!aura || aura->_activeSources == 0 || --aura->_activeSources > 0) return;
    aura->Motes().StopAndClear();
}
