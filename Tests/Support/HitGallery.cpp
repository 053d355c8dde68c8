/*
 * Strikes letters in a cave in rounds that never end. One component sets out the targets and a
 * hero when it is created, then starts a coroutine that deals the blows, waits and begins again.
 * Blows go through CombatImpact or straight to the feedback classes. A target's TakeDamage shows a
 * number and an impact but takes no health, so the same targets serve round after round.
 */
#include "Tests/Support/HitGallery.h"

#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Feedback/HealAuraVfx.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerStunnedStatusEffect.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/CaveFloor.h"
#include "Tests/Support/TestUnit.h"
#include "Word/RelicDeliveryRules.h"

namespace {

// Seconds from one round to the next. Has to stay above the 28 * 0.03 = 0.84 seconds of the
// barrage, which is subtracted from it at the end of a round.
constexpr double Period = 2.0;

// Takes a blow as a letter monster does, and lives for ever.
class Victim : public TestUnit {
public:
    void TakeDamage(float amount, DamageType type, bool isCritical) override {
        FloatingDamageNumber::Show(&Node(), amount, type, isCritical);
        CombatImpactFeedback::Notify(*this, CombatImpactFeedback::ResolveTier(isCritical, false), {}, false);
    }
    // Moves by the recoil and then keeps four fifths of it, so a push dies away: after ten steps
    // about a tenth is left, and all steps together carry as far as five at the first speed.
    void OnFixedStep() override {
        Node().SetPosition(Vector2(Node().Position()) + recoil * Clock::FixedDelta);
        recoil *= 0.8f;
    }
};

// The letter is the end of the sprite's path, so it has to be a capital. The picture hangs on a
// child with the gait visual's name, not on the unit's own node.
Victim& AddVictim(char letter, Vector2 place) {
    SceneNode& node = SceneNode::Create("Victim");
    node.SetPosition(place);
    node.SetLocalScale(1.5f);
    auto& body = SceneNode::Create(UnitBody::GaitVisualName, &node).Add<SpriteView>();
    body.SetSprite(Resources::LoadSprite(std::string("Art/Monster/upercase_letter/") + letter));
    body.SetSortingOrder(1);
    return node.Add<Victim>();
}

void Strike(Victim& victim, float damage, bool isCritical, const CombatImpactContext& context) {
    CombatImpact::Strike(victim, damage, DamageType::Physical, isCritical, context);
}

class Fight : public Component {
public:
    void OnCreate() override {
        for (int i = 0; i < 10; ++i) {
            // Ten places 4.6 apart run from -20.7 to 20.7, so the row is centred on x = 0.
            _row.push_back(AddVictim(static_cast<char>('A' + i), {-20.7f + 4.6f * static_cast<float>(i), 8.0f}));
        }
        // Six columns and five rows: number 29 stands in column 5, row 4, which is 10.5 to the
        // right of the first and 7.6 above it. After Z the letters begin again with A.
        for (int i = 0; i < 30; ++i) {
            const Vector2 place{static_cast<float>(i % 6) * 2.1f, static_cast<float>(i / 6) * 1.9f};
            _crowd.push_back(AddVictim(static_cast<char>('A' + i % 26), Vector2{-15.0f, -10.0f} + place));
        }
        _alone = AddVictim('X', {12.0f, -9.0f});
        _told = AddVictim('Y', {4.0f, 1.0f});
        FloatingLabel::Create(&AddVictim('Z', {14.0f, 1.0f}).Node(), "<color=#FFBB33>精英</color> Z",
                              {.fontSize = 16.0f});
        _hero = SceneNode::Create("Hero");
        _hero->SetPosition(Vector2{20.0f, -3.0f});
        _hero->Add<PlayerBattleVisual>();
        HealAuraVfx::RegisterOn(_hero.Get());
        // Comes last, because the routine uses all the references filled above.
        Start(Again());
    }

private:
    Routine Again() {
        while (true) {
            // Nothing waits between here and the first shot of the barrage, so the row, the hero
            // and the crowd show their effects at the same moment.
            StrikeEachInItsWay();
            PlayerStunnedStatusEffect::ApplyOrRefresh(_hero.Get(), 1.0f);
            FloatingDamageNumber::ShowPlayerDamage(_hero.Get(), 24, DamageType::Physical);
            FloatingLabel::Create(&_told->Node(), "获得 +5 属性点（可在角色面板分配）",
                                  {.lifetimeSeconds = 1.8f, .fontSize = 16.0f});
            FloatingLabel::Create(&_told->Node(), "背包已满！", {.lifetimeSeconds = 1.5f, .fontSize = 16.0f});
            const CombatImpactContext mine{.Form = RelicDeliveryForm::Mine,
                                           .Contact = CombatImpactContactKind::Explosion};
            for (const Ref<Victim>& victim : _crowd) Strike(*victim, Random::Range(8.0f, 130.0f), false, mine);
            for (int i = 0; i < 28; ++i) {
                // Shots 3, 10, 17 and 24 are critical, the other 24 are not.
                Strike(*_alone, Random::Range(5.0f, 60.0f), i % 7 == 3, {.Form = RelicDeliveryForm::Barrage});
                co_await Seconds(0.03f);
            }
            co_await Seconds(Period - 28 * 0.03f);
        }
    }

    void StrikeEachInItsWay() {
        using Form = RelicDeliveryForm;
        constexpr Vector2 Right{1.0f, 0.0f};
        Strike(*_row[0], 12, false, {.ImpactDir = Right});
        Strike(*_row[1], 48, false, {.Form = Form::Slash, .ImpactDir = Right});
        Strike(*_row[2], 148, true, {.Form = Form::Slash, .ImpactDir = Right});
        Strike(*_row[3], 73, false, {.Form = Form::Missile, .ImpactDir = Right});
        Strike(*_row[4], 9, false, {.Form = Form::Laser, .Contact = CombatImpactContactKind::SustainTick});
        FloatingDamageNumber::Show(&_row[5]->Node(), 61, DamageType::Spell, false);
        FloatingDamageNumber::ShowMiss(&_row[6]->Node());
        FloatingDamageNumber::ShowHeal(&_row[7]->Node(), 55);
        FloatingDamageNumber::ShowSpellImmune(&_row[8]->Node());
        FloatingDamageNumber::ShowExecute(&_row[9]->Node());
        // TakeDamage lets ResolveTier choose the tier; here it is named outright, beside a number
        // that was shown without a blow.
        CombatImpactFeedback::Notify(*_row[9], CombatImpactTier::Execute, Right, true);
    }

    std::vector<Ref<Victim>> _row, _crowd;
    Ref<Victim> _alone, _told;
    Ref<SceneNode> _hero;
};

}  // namespace

void BuildHitGallery() {
    BuildCaveFloor().Node().Add<CameraFollow>();
    SceneNode::Create("Fight").Add<Fight>();
}
