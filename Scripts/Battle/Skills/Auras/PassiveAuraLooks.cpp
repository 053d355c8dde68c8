/*
 * Keeps the look of each passive aura as a named child of the player. Ensure looks for the name
 * first and builds only what is not there, so it can be called in every frame. A ring is fitted to
 * the radius at each call, while a glow keeps its first setup and can only be flashed. Names
 * consist of a prefix and the skill's enum name; SkillPassiveAuraHost cuts the prefix off again to
 * find looks to remove, so both sides must agree on this form.
 */
#include "Battle/Skills/Auras/PassiveAuraLooks.h"

#include <string>

#include <fmt/format.h>

#include "Battle/Units/UnitBody.h"
#include "Core/DebugSessionLog.h"
#include "Core/SkillPassiveAuraDefs.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Pictures.h"

namespace {

// --- The ring on the ground ---

constexpr int RingPixels = 64, RingOrder = 33;
constexpr float RingAlpha = 0.34f;

// A thin ring that fills the texture, so that its width is the aura's.
SpritePtr DrawRing() {
    const TexturePtr picture = Texture::Create(RingPixels, RingPixels, Texture::Filter::Point);
    const float half = static_cast<float>(RingPixels) / 2.0f;
    for (int y = 0; y < RingPixels; ++y) {
        for (int x = 0; x < RingPixels; ++x) {
            // Half a pixel is added to measure from pixel centres. Columns 0 and 63 then lie at
            // -31.5 and 31.5, which keeps the ring symmetrical.
            const float distance =
                Vector2{static_cast<float>(x) + 0.5f - half, static_cast<float>(y) + 0.5f - half}.Length();
            // With half at 32, this colours distances above 29.5 and up to 32, a band 2.5 pixels
            // thick that touches the texture's edges.
            if (distance > half - 2.5f && distance <= half) picture->Set(x, y, Color::White.WithAlpha(0.35f));
        }
    }
    return Sprite::Create(picture, half);
}
ProcessState<SpritePtr> s_ring{DrawRing};

// --- The glow on the body ---

constexpr int GlowPixels = 64, GlowOrder = 55;
constexpr float GlowAlpha = 0.68f;
constexpr float FlashSeconds = 0.6f, FlashScale = 2.0f;

class GlowFlash : public Component {
public:
    void Begin() {
        // Two routines at once would both set colour and scale, so a new flash ends the one before
        // and starts from the beginning.
        if (_running.IsRunning()) _running.Stop();
        _running = Start(Run());
    }

private:
    Routine Run() {
        for (float elapsed = 0.0f; elapsed < FlashSeconds; elapsed += Clock::RealDelta()) {
            // Half a sine wave: 0 at the start, 1 after 0.3 seconds and back towards 0 at 0.6. The
            // last call after the loop restores the resting look exactly, whatever the length of
            // the final frame.
            Show(std::sin(Math::Pi * elapsed / FlashSeconds));
            co_await NextFrame();
        }
        Show(0.0f);
    }
    void Show(float strength) {
        auto* view = Get<SpriteView>();
        // Read only once, before the first change. If a flash is stopped at double size, reading
        // again would take that size for the resting one, and the glow would grow with each
        // interruption.
        if (_scale.x == 0.0f) _scale = Node().LocalScale();
        view->SetColor(view->GetColor().WithAlpha(Math::Lerp(GlowAlpha, 1.0f, strength)));
        Node().SetLocalScale(_scale * Math::Lerp(1.0f, FlashScale, strength));
    }

    Vector2 _scale;  // at rest
    RoutineHandle _running;
};

std::string NameOf(const char* prefix, SkillId id) { return prefix + EnumNames::Of(id); }

}  // namespace

void SkillAuraRingVfx::Ensure(SceneNode& player, SkillId id, float radius) {
    const std::string name = NameOf(NamePrefix, id);
    SceneNode* ring = player.FindChild(name);
    if (!ring) {
        ring = &UnitBody::CreateOverlay(name, player);
        ring->SetLocalPosition(Vector3{0.0f, -0.05f, 0.02f});
        auto& view = ring->Add<SpriteView>();
        view.SetSprite(*s_ring);
        view.SetSortingOrder(RingOrder);
        view.SetColor(SkillPassiveAuraDefs::Find(id)->color.WithAlpha(RingAlpha));
        AgentDebugLog::Write(
            "G3", "SkillAuraRingVfx.Build", "ring_built",
            fmt::format(R"({{"skill":"{}","foot":false,"alpha":{},"radius":{},"runId":"subdued-ring"}})",
                        EnumNames::Of(id), Numbers::Fixed(RingAlpha, 2), Numbers::Fixed(radius, 2)));
    }
    // Stands outside the branch so that an existing ring follows a radius that changes with level
    // or range. The width is the diameter: a radius of 3 gives 6.
    Pictures::FitWorldWidth(*ring->Get<SpriteView>(), 2.0f * radius);
}

void SkillFootPassiveGlowVfx::Ensure(SceneNode& player, SkillId id) {
    const std::string name = NameOf(NamePrefix, id);
    if (player.FindChild(name)) return;
    const SkillPassiveAuraDefs::Aura& aura = *SkillPassiveAuraDefs::Find(id);
    SceneNode& node = UnitBody::CreateOverlay(name, player);
    auto& view = node.Add<SpriteView>();
    view.SetSprite(Pictures::SoftDot(GlowPixels));
    view.SetMaterial(Material::Additive());
    view.SetSortingOrder(GlowOrder);
    view.SetColor(aura.color.WithAlpha(GlowAlpha));
    Pictures::FitWorldWidth(view, aura.glowSize);

    const auto* hero = player.Get<SpriteView>();
    const Bounds body = hero && hero->GetSprite() ? hero->GetSprite()->LocalBounds() : Bounds{};
    // The height counts in half bodies from the centre: 1 is the upper edge and -1 the lower. With
    // the centre at 0.5, a body 2 high and a glowHeight of -1, the glow lies at -0.5.
    node.SetLocalPosition(Vector3{0.0f, body.Center().y + body.Size().y / 2.0f * aura.glowHeight, -0.05f});
    node.Add<GlowFlash>();
}

void SkillFootPassiveGlowVfx::Flash(SceneNode& player, SkillId id) {
    SceneNode* glow = player.FindChild(NameOf(NamePrefix, id));
    if (glow) glow->Get<GlowFlash>()->Begin();
}
