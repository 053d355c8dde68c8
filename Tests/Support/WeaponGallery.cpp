#include "Tests/Support/WeaponGallery.h"

#include "Battle/Enemies/LetterMonsterBehaviour.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/FloatingLabel.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/Text.h"
#include "Engine/Input/Input.h"
#include "Tests/Support/ArmedHero.h"
#include "Tests/Support/CaveFloor.h"

namespace {

constexpr size_t MonsterCount = 50;

class Fight : public Component {
public:
    void OnCreate() override {
        _hero.emplace(Vector2{});
        _hero->node.Get<BoxCollider>()->SetSize({0.8f, 0.8f});  // the picture doubles it
        _hero->node.Add<PlayerBattleVisual>();
        Arm("man");
    }
    void OnFrame() override {
        if (!Input::Typed().empty()) Arm(Input::Typed());
        _hero->health->Heal(1e6f, true);
        std::erase_if(_monsters, [](const Ref<LetterMonster>& monster) { return !monster; });
        while (_monsters.size() < MonsterCount) AddMonster();
    }

private:
    void Arm(const std::string& typed) {
        const std::vector<std::string> parts = Text::SplitClean(typed, " ");
        if (parts.empty()) return;
        const int tier = parts.size() > 1 ? Numbers::ParseInt(parts[1]).value_or(1) : 1;
        _hero->Arm({parts[0]}, tier);
        FloatingLabel::Create(&_hero->node, typed, {.lifetimeSeconds = 0.6f});
    }
    void AddMonster() {
        SceneNode& node = SceneNode::Create("Monster");
        node.SetPosition(Math::DirectionOf(Random::Range(0.0f, 360.0f)) * Random::Range(9.0f, 20.0f));
        auto& monster = node.Add<LetterMonsterBehaviour>();
        monster.Setup({.letter = static_cast<char>('a' + Random::Range(0, 26)), .qualityTier = Random::Range(0, 2)});
        _monsters.emplace_back(monster);
    }

    std::optional<ArmedHero> _hero;
    std::vector<Ref<LetterMonster>> _monsters;
};

}  // namespace

void BuildWeaponGallery() {
    BuildCaveFloor();
    SceneNode::Create("Fight").Add<Fight>();
}
