/*
 * Builds a scene in which a hero casts one skill over and over at letter monsters. Casting sets up
 * the hero, then in each frame reads what was typed, heals the hero, fills up the monsters and
 * casts when the interval is over. Typed text goes to Choose, except for the word calm, which
 * swaps the crowd for five disabled monsters for good.
 */
#include "Tests/Support/SkillGallery.h"

#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Skills/Auras/SkillPassiveAuraHost.h"
#include "Battle/Skills/SkillAimIndicator.h"
#include "Battle/Skills/SkillController.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Text.h"
#include "Engine/Input/Input.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/CaveFloor.h"

namespace {

constexpr size_t MonsterCount = 30;
constexpr Vector2 CalmPlaces[] = {{4, 0}, {6, 2}, {5.5f, -1.5f}, {-4, 3}, {-3, -4}};
constexpr double CastInterval = 2.0;

class Casting : public Component {
public:
    void OnCreate() override {
        _hero.emplace(Vector2{});
        _hero->node.Get<BoxCollider>()->SetSize({0.8f, 0.8f});  // the picture doubles it
        _hero->node.Add<PlayerBattleVisual>();
        _hero->node.Add<SkillController>();
        _hero->node.Add<SkillPassiveAuraHost>();
        _hero->node.Add<SkillAimIndicator>();
        // The hero's ordinary attack would mix with what the skill does.
        _hero->attack->SetEnabled(false);
        Choose("Fireball");
    }
    void OnFrame() override {
        if (Input::Typed() == "calm") {
            SetUpTargets();
        } else if (!Input::Typed().empty()) {
            Choose(Input::Typed());
        }
        _hero->health->Heal(1e6f, true);
        // Refs to monsters that are gone turn false; they must leave the list before its size
        // tells how many to add.
        std::erase_if(_monsters, [](const Ref<LetterMonster>& monster) { return !monster; });
        while (!_isCalm && _monsters.size() < MonsterCount) {
            AddMonster(Math::DirectionOf(Random::Range(0.0f, 360.0f)) * Random::Range(5.0f, 14.0f),
                       Random::Range(0, 2));
        }
        if (Clock::Now() < _nextCast) return;
        _nextCast = Clock::Now() + CastInterval;
        // Neither mana nor a cooldown is to hold the cast back: CastInterval alone sets the pace.
        _hero->mana->Restore(1e6f);
        _hero->skills->ResetAllCooldowns();
        _hero->node.Get<SkillController>()->TryCastSmart(0);
    }

private:
    // "Fireball 6" puts Fireball at level 6 into slot 0; a missing or unreadable level gives 1,
    // and an unknown name keeps the skill there was. Clearing _nextCast lets the new skill go
    // without waiting out the interval.
    void Choose(const std::string& typed) {
        const std::vector<std::string> parts = Text::SplitClean(typed, " ");
        const auto skill = parts.empty() ? std::nullopt : EnumNames::Parse<SkillId>(parts[0]);
        if (!skill) return;
        _hero->skills->SetSlot(0, *skill, parts.size() > 1 ? Numbers::ParseInt(parts[1]).value_or(1) : 1);
        FloatingLabel::Create(&_hero->node, typed, {.lifetimeSeconds = 0.6f});
        _nextCast = 0.0;
    }
    LetterMonster& AddMonster(Vector2 place, int tier) {
        SceneNode& node = SceneNode::Create("Monster");
        node.SetPosition(place);
        auto& monster = node.Add<LetterMonsterBehaviour>();
        monster.Setup({.letter = static_cast<char>('a' + Random::Range(0, 26)), .qualityTier = tier});
        return *_monsters.emplace_back(monster);
    }
    // A few strong letters that stand still, to look at the skills alone.
    void SetUpTargets() {
        // Stays set, so OnFrame no longer fills the list up to MonsterCount.
        _isCalm = true;
        for (const Ref<LetterMonster>& monster : _monsters) {
            if (monster) monster->Node().Destroy();  // some may just have died
        }
        for (const Vector2 place : CalmPlaces) AddMonster(place, 2).SetEnabled(false);
    }

    std::optional<ArmedHero> _hero;
    std::vector<Ref<LetterMonster>> _monsters;
    bool _isCalm = false;
    double _nextCast = 0.0;
};

}  // namespace

void BuildSkillGallery() {
    BuildCaveFloor();
    SceneNode::Create("Casting").Add<Casting>();
}
