/*
 * Fills the cave floor with rows of strolling letters, and below them places units with auras, a
 * word boss and arrows. Each unit is a node with its picture on a child, and the squash effect is
 * bound to both, so moving the unit is enough. Separately, a repeated action creates victims,
 * plays their deaths and removes them, without touching the rows.
 */
#include "Tests/Support/MonsterGallery.h"

#include "Battle/Boss/BossHintArrow.h"
#include "Battle/Enemies/LetterAuraRingVfx.h"
#include "Battle/Enemies/LetterMonsterArt.h"
#include "Battle/Enemies/LetterTraitDashVfx.h"
#include "Battle/Enemies/MonsterDeathShatterVfx.h"
#include "Battle/Enemies/MonsterMoveSquashVisual.h"
#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Units/LetterAuraStatusPips.h"
#include "Engine/Graphics/SpriteView.h"
#include "Tests/Support/Again.h"
#include "Tests/Support/CaveFloor.h"
#include "UI/UiPalette.h"

namespace {

// Has four entries, so MakeLetter takes tiers 0 to 3 only.
constexpr float BodyScale[] = {1.5f, 1.83f, 2.13f, 2.55f};  // by tier

// Walks to and fro.
class Stroll : public Component {
public:
    float speed = 2.8f;
    void OnCreate() override { _home = Node().Position(); }
    void OnFrame() override {
        constexpr float Way = 0.5f;  // to either side
        const auto walked = static_cast<float>(Clock::Now()) * speed;
        // A zigzag between half a unit right and left of home: walked 0 gives 0.5, walked 1 gives
        // -0.5, walked 2 is back at 0.5. Worked out from the clock each time, so it never drifts.
        Node().SetPosition(_home + Vector2{std::fabs(Math::Repeat(walked, 4.0f * Way) - 2.0f * Way) - Way, 0.0f});
    }

private:
    // Read when the component is created, so the unit has to stand in its place before Stroll is
    // added.
    Vector2 _home;
};

// Stands in three auras.
class Blessed : public Component {
public:
    // Asks for all three in every frame, so the marks stay for as long as the component does.
    void OnFrame() override {
        LetterAuraStatusPips::EnsureSpeedUp(&Node());
        LetterAuraStatusPips::EnsureHeal(&Node());
        LetterAuraStatusPips::EnsureEmpower(&Node());
    }
};

SceneNode& MakeLetter(char letter, int tier, bool isRanged, Vector2 place) {
    SceneNode& unit = SceneNode::Create(std::string("Letter_") + letter);
    unit.SetPosition(place);
    unit.SetLocalScale(BodyScale[tier]);
    SceneNode& visual = LetterMonsterArt::CreateBodyVisual(unit);
    auto& body = visual.Add<SpriteView>();
    body.SetSprite(LetterMonsterArt::LoadLetterSprite(letter, !isRanged));
    body.SetColor(LetterMonsterArt::GetQualityTint(tier, isRanged));
    LetterMonsterArt::ApplyBodyRendererSorting(body);
    MonsterMoveSquashVisual::Bind(unit, visual, MonsterMoveGait::AmpMelee, MonsterMoveGait::TiltMeleeDeg);
    return unit;
}

SceneNode& MakeBoss(const char* word, Vector2 place) {
    SceneNode& boss = SceneNode::Create("WordBoss");
    boss.SetPosition(place);
    SceneNode& visual = SceneNode::Create("BossVisualRoot", &boss);
    LetterMonsterArt::BuildWordComposite(visual, word, UiPalette::Warning, true);
    MonsterMoveSquashVisual::Bind(boss, visual, MonsterMoveGait::AmpBoss, MonsterMoveGait::TiltBossDeg);
    return boss;
}

void AddRow(float y, int tier, bool isRanged, float distance) {
    // The row spans 48 units from -24 on: a distance of 1.84 gives 26 letters, 3.1 gives 15. The
    // cap of 26 below keeps the letters from running past 'z', and the added half puts each into
    // the middle of its share.
    const int count = Math::FloorToInt(48.0f / distance);
    for (int i = 0; i < std::min(count, 26); ++i) {
        MakeLetter(static_cast<char>('a' + i), tier, isRanged, {-24.0f + distance * (static_cast<float>(i) + 0.5f), y})
            .Add<Stroll>();
    }
}

void KillSome() {
    for (int tier = 0; tier < 4; ++tier) {
        SceneNode& victim = MakeLetter("baeg"[tier], tier, false, {-21.0f + 4.0f * static_cast<float>(tier), -7.5f});
        // Tiers 0 and 2 are hit from the left; the others get no direction, so both kinds of
        // shatter are seen.
        CombatImpactFeedback::RememberImpactDir(&victim, tier % 2 == 0 ? Vector2{1.0f, 0.0f} : Vector2{});
        // Has to come before Destroy, since it is given the victim itself.
        MonsterDeathShatterVfx::Play(&victim, tier);
        victim.Destroy();
    }
    SceneNode& boss = MakeBoss("apple", {-2.0f, -7.5f});
    MonsterDeathShatterVfx::PlayBoss(&boss);
    // A little less than the two seconds between rounds, so two of these bosses never stand in one
    // place.
    boss.DestroyAfter(1.9f);
    LetterTraitDashVfx::Play({5.0f, -6.0f}, {9.0f, -5.0f});
    LetterTraitDashVfx::PlayBoss({5.0f, -11.0f}, {12.0f, -9.0f});
}

}  // namespace

void BuildMonsterGallery() {
    BuildCaveFloor();

    // The distance grows with the tier because the bodies do: 1.84 at a scale of 1.5, up to 3.1 at
    // 2.55.
    AddRow(12.5f, 0, false, 1.84f);
    AddRow(10.3f, 0, true, 1.84f);
    AddRow(7.8f, 1, false, 2.3f);
    AddRow(5.3f, 1, true, 2.3f);
    AddRow(2.5f, 2, false, 2.7f);
    AddRow(-0.3f, 2, true, 2.7f);
    AddRow(-3.4f, 3, false, 3.1f);

    SceneNode& carrier = MakeLetter('o', 3, false, {20.0f, -9.0f});
    LetterAuraRingVfx::CreateAura(carrier, LetterAuraRingVfx::Slow, 3.5f, false);
    carrier.Add<Blessed>();
    MakeLetter('r', 0, true, {17.0f, -11.0f}).Add<Blessed>();
    SceneNode& boss = MakeBoss("dragon", {-18.0f, -11.5f});
    LetterAuraRingVfx::CreateAura(boss, LetterAuraRingVfx::Empower, 3.2f, true);
    BossHintArrow::Init(60.0f, {{2.0f, -7.0f}, {8.0f, -7.0f}, {13.0f, -12.0f}, {20.0f, -13.0f}}, {}, {});
    SceneNode::Create("Again").Add<Again>().action = KillSome;
}
