/*
 * Builds a scene in which a hero with one chosen word fights letter monsters. Fight arms the hero,
 * then in each frame reads typed text, restores health and mana, and replaces monsters that are
 * gone. The word calm swaps the crowd for TestUnits that stand still; from then on Provoke runs
 * instead of the refilling.
 */
#include "Tests/Support/WeaponGallery.h"

#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Battle/Enemies/MonsterProjectile.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Relics/RelicElectricParalysisOverlay.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Text.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Input/Input.h"
#include "Engine/Resources/Resources.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/CaveFloor.h"
#include "Tests/Support/TestUnit.h"

namespace {

constexpr size_t MonsterCount = 50;
constexpr Vector2 TargetPlaces[] = {{5, 0}, {7, 2.5f}, {0, 6}, {-5, 3}, {-2, -5}};

class Fight : public Component {
public:
    void OnCreate() override {
        _hero.emplace(Vector2{});
        _hero->node.Get<BoxCollider>()->SetSize({0.8f, 0.8f});  // the picture doubles it
        _hero->node.Add<PlayerBattleVisual>();
        Arm("man");
    }
    void OnFrame() override {
        if (Input::Typed() == "calm") {
            SetUpTargets();
        } else if (!Input::Typed().empty()) {
            Arm(Input::Typed());
        }
        _hero->health->Heal(1e6f, true);
        _hero->mana->Restore(1e6f);
        // Provoke already shoots in the frame in which calm was first typed, as _nextShotAt is
        // still 0 then.
        if (_isCalm) return Provoke();
        std::erase_if(_monsters, [](const Ref<LetterMonster>& monster) { return !monster; });
        while (_monsters.size() < MonsterCount) AddMonster();
    }

private:
    // "tree 5" arms the hero with tree alone at tier 5; a missing or unreadable tier gives 1, and
    // blank text changes nothing.
    void Arm(const std::string& typed) {
        const std::vector<std::string> parts = Text::SplitClean(typed, " ");
        if (parts.empty()) return;
        const int tier = parts.size() > 1 ? Numbers::ParseInt(parts[1]).value_or(1) : 1;
        _hero->Arm({parts[0]}, tier);
        FloatingLabel::Create(&_hero->node, typed, {.lifetimeSeconds = 0.6f});
    }
    // A few letters that stand still, to look at the weapons alone.
    void SetUpTargets() {
        _isCalm = true;
        for (const Ref<LetterMonster>& monster : _monsters) {
            if (monster) monster->Node().Destroy();  // some may just have died
        }
        for (const Vector2 place : TargetPlaces) {
            // Enemy puts the target into the registry of enemies. The huge hp keeps it standing
            // through long trials, and the picture is added because TestUnit brings none.
            SceneNode& target = TestUnit::Enemy(place, 1e9f).Node();
            target.Add<SpriteView>().SetSprite(Resources::LoadSprite("Art/Monster/upercase_letter/A"));
        }
    }
    // Once a second all of them shoot, and the first one is struck by lightning.
    void Provoke() {
        if (Clock::Now() < _nextShotAt) return;
        _nextShotAt = Clock::Now() + 1.0;
        const std::vector<TestUnit*> targets = Scene::FindAll<TestUnit>();
        for (const TestUnit* target : targets) {
            SceneNode& shot = SceneNode::Create("Shot");
            shot.SetPosition(target->Node().Position());
            // From the target to the hero. If both stand on the same spot there is no direction,
            // and the shot flies along x.
            const Vector2 way = _hero->node.Position() - shot.Position();
            shot.Add<MonsterProjectile>().Init({.direction = way.NormalizedOr({1.0f, 0.0f}), .speed = 8.0f});
        }
        // front() needs a target: Provoke runs only once _isCalm is set, and SetUpTargets makes
        // five right after setting it.
        RelicElectricParalysisOverlay::Apply(&targets.front()->Node(), 1, 0.7f);
    }
    void AddMonster() {
        SceneNode& node = SceneNode::Create("Monster");
        // A ring around the origin, not around the hero: a random direction times 9 to 20 units.
        node.SetPosition(Math::DirectionOf(Random::Range(0.0f, 360.0f)) * Random::Range(9.0f, 20.0f));
        auto& monster = node.Add<LetterMonsterBehaviour>();
        monster.Setup({.letter = static_cast<char>('a' + Random::Range(0, 26)), .qualityTier = Random::Range(0, 2)});
        _monsters.emplace_back(monster);
    }

    std::optional<ArmedHero> _hero;
    std::vector<Ref<LetterMonster>> _monsters;
    bool _isCalm = false;
    double _nextShotAt = 0.0;
};

}  // namespace

void BuildWeaponGallery() {
    BuildCaveFloor();
    SceneNode::Create("Fight").Add<Fight>();
}
