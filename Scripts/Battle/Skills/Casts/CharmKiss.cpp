// A kiss that charms all units in a small circle for a while, except word bosses. Charmed letters fight for the player,
// and the player's weapons spare all that is charmed, also crystals.
#include "Audio/SkillAudio.h"
#include "Battle/Feedback/SkillPhase.h"
#include "Battle/Feedback/SpriteTints.h"
#include "Battle/Feedback/UnitEffect.h"
#include "Battle/Skills/SkillStrikes.h"
#include "Battle/Units/MonsterCombatState.h"
#include "Core/DebugSessionLog.h"
#include "Engine/Base/Json.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Scene/Delayed.h"

namespace {

constexpr float BurstDelay = 0.26f;  // from the cast to its effect

constexpr float Slowdown = 1.1f;
constexpr SkillPhase Kiss{
    SkillId::CharmKiss, "cast", {.tint = {1.0f, 0.55f, 0.82f, 0.94f}, .order = 72, .slowdown = Slowdown}};
constexpr SkillPhase Hit{
    SkillId::CharmKiss, "hit", {.tint = {1.0f, 0.78f, 0.92f, 0.92f}, .order = 78, .slowdown = Slowdown}};

constexpr SpriteTints::Tint Charmed{.towards = {1.0f, 0.5f, 0.75f}, .share = 0.35f};
constexpr Color HeartTint{1.0f, 0.22f, 0.38f};
constexpr float HeartWidth = 0.72f;
constexpr int HeartOrder = 91, HeartPixels = 32;

// Two discs over a triangle.
SpritePtr DrawHeart(float scale) {
    const TexturePtr picture = Texture::Create(HeartPixels, HeartPixels, Texture::Filter::Point);
    const float a = 10.5f * scale;
    const Vector2 middle{15.5f, 13.44f};
    for (int y = 0; y < HeartPixels; ++y) {
        for (int x = 0; x < HeartPixels; ++x) {
            const Vector2 p = Vector2{static_cast<float>(x), static_cast<float>(y)} - middle;
            // Taking the absolute value of x lets one disc stand for both halves. At scale 1 the
            // discs lie 5.8 pixels to each side and have a radius of 6.5. At 1.06 they reach 13
            // pixels from the middle, which still fits the picture.
            const Vector2 toDisc = Vector2{std::abs(p.x) - 0.55f * a, p.y - 0.35f * a};
            // The sides meet where p.y is -1.1 times a, 11.55 pixels from the middle at scale 1.
            // Beyond that the permitted width is negative, so no pixel passes.
            const bool isInTriangle =
                p.y > -1.15f * a && p.y < 0.1f * a && std::abs(p.x) < 0.55f * (1.1f * a + p.y) * 1.6f;
            if (toDisc.Length() <= a * 0.62f || isInTriangle) picture->Set(x, y, Color{1.0f, 0.18f, 0.32f});
        }
    }
    return Sprite::Create(picture, static_cast<float>(HeartPixels), {0.5f, 0.35f});
}
// Three sizes in rising order, which make the heart beat when shown in a loop. All charmed units
// share them.
ProcessState<std::vector<SpritePtr>> s_hearts{[] {
    return std::vector<SpritePtr>{DrawHeart(0.92f), DrawHeart(1.0f), DrawHeart(1.06f)};
}};

class CharmedEffect : public UnitEffect {
protected:
    void OnBegin() override {
        auto& view = Node().Add<SpriteView>();
        view.SetSprite(s_hearts->front());
        view.SetColor(HeartTint);
        view.SetSortingOrder(HeartOrder);
        // Fitted once, to the first picture. The others have the same pixel size, so the node's
        // scale can stay, and only the heart drawn inside them changes.
        Pictures::FitWidth(view, HeartWidth);
        OnTick(0.0f);
        SpriteTints::SetOnBody(Unit(), Name, Charmed);
    }
    // Another kiss on a unit that is already charmed starts the beat from the first picture.
    void OnRenewed() override { _beat.Restart(); }
    void OnTick(float delta) override {
        Get<SpriteView>()->SetSprite((*s_hearts)[_beat.Loop(delta, s_hearts->size())]);
        KeepAt({0.0f, 0.88f, -0.04f});
    }
    void OnEnd() override { SpriteTints::ClearOnBody(Unit(), Name); }

private:
    // The key of the tint on the body, not the name of the effect's node. Setting and clearing
    // must use the same one.
    static constexpr const char* Name = "CharmKiss";
    FramePlayer _beat{8.0f};
};

void Charm(const SkillCast& cast, float radius) {
    // Slightly wider than the circle it stands for: a radius of 2 gives 4.2 instead of 4.
    Hit.Play(cast.Point, {.width = 2.1f * radius});
    SkillAudio::PlayCharmKissHit();
    const float seconds = CharmKissRules::ResolveCharmDuration(cast.Level);
    // Spares nobody, so units that are already charmed are found too and can have their time
    // renewed.
    for (BattleUnit* unit : BattleTargets::InCircle(cast.Point, radius, Spare::Nobody)) {
        if (unit->IsBoss()) {
            AgentDebugLog::Write("C1", "SkillController.DoCharmKiss", "charm_skip_boss",
                                 JsonWriter().BeginObject().Member("boss", unit->Node().Name()).EndObject().Text());
            continue;
        }
        SkillStrikes::StatusOf(*unit).SetCharmed(seconds);
        // The heart gets the same seconds as the charm. KeepLonger is there so that a later,
        // shorter kiss does not take the heart away early.
        UnitEffect::Apply<CharmedEffect>(&unit->Node(), "CharmKissCharmed", seconds, UnitEffect::Renew::KeepLonger);
    }
}

void OnCast(const SkillCast& cast) {
    SkillAudio::PlayCast(SkillId::CharmKiss);
    const float radius = CharmKissRules::ResolveCharmRadius(cast.Level, cast.Power.range);
    Kiss.Play(cast.Point + Vector2{0.0f, 0.22f}, {.width = 0.55f * radius});
    // Point, level and radius are fixed at the cast, but the units are looked up when the delay
    // ends. An enemy that leaves the circle within these 0.26 seconds escapes, and one that enters
    // it is charmed.
    Delayed::Run(BurstDelay, [=] { Charm(cast, radius); });
}

}  // namespace

const ActiveSkill SkillCasts::CharmKiss = {.Cast = OnCast};
