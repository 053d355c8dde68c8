// How much of a boss's word the fight hides. Learners have to read it while they fight: on average no more than 3 % of
// its area may be hidden, and hardly ever more than 15 %. Ten fights are played with real weapons in the first three
// books, and a picture each half second is compared with the same word standing alone; SCREENSHOTS names a folder for them.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <string>
#include <vector>

#include <fmt/format.h>

#include "Battle/Boss/WordBossBehaviour.h"
#include "Battle/Feedback/LabelsCanvas.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Units/UnitBody.h"
#include "Core/GameManager.h"
#include "Core/SkillId.h"
#include "Data/DataServiceLocator.h"
#include "Engine/Base/Log.h"
#include "Engine/Base/Random.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/Renderer.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Canvas.h"
#include "Game.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/Pilot.h"

namespace {

struct Fight {
    int book;
    std::vector<const char*> weapons;
    SkillId skill;
};
const std::array Fights = {
    Fight{1, {"milk"}, SkillId::Fireball},        Fight{2, {"bee", "cat"}, SkillId::IceDrop},
    Fight{3, {"far", "and"}, SkillId::Fireball},  Fight{1, {"ice", "bed"}, SkillId::ChainLightning},
    Fight{2, {"egg", "man"}, SkillId::AcidVenom}, Fight{3, {"dog", "box"}, SkillId::Fireball},
    Fight{1, {"red", "bag"}, SkillId::IceDrop},   Fight{2, {"tea", "or"}, SkillId::ChainLightning},
    Fight{3, {"be", "me"}, SkillId::AcidVenom},   Fight{1, {"banana"}, SkillId::Fireball},
};

constexpr double LongestFight = 60.0;  // seconds
constexpr int PicturesOfOneFight = 8, MomentsBetween = 5;
constexpr int Changed = 96;    // steps of a colour, from which on a point counts as hidden: a third shines through
constexpr int SameColour = 8;  // on black and on white: the word is solid there
constexpr double Much = 0.15;

// Hides views or canvases for as long as it lives.
template <class View>
class Hidden {
public:
    template <class Which>
    explicit Hidden(const Which& isHidden) {
        for (View* view : Scene::FindAll<View>()) {
            if (!view->IsVisible() || !isHidden(*view)) continue;
            view->SetVisible(false);
            _views.emplace_back(view);
        }
    }
    ~Hidden() {
        for (const Ref<View>& view : _views) view->SetVisible(true);
    }

private:
    std::vector<Ref<View>> _views;
};

constexpr auto All = [](const auto&) { return true; };

TexturePtr Draw(const GameDriver& game) {
    Renderer::DrawFrame();
    return game.Picture();
}

int Difference(Pixel a, Pixel b) { return std::max({std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)}); }

// The word alone, once on black and once on white: where both are the same lies a letter.
class LoneWord {
public:
    LoneWord(const GameDriver& game, const SceneNode& letters) {
        const Hidden<WorldView> others([&](const WorldView& view) {
            const SceneNode* node = &view.Node();
            while (node && node != &letters) node = node->Parent();
            return !node;
        });
        const Hidden<Canvas> canvases(All);
        Camera& camera = *Camera::Main();
        const Color usual = camera.ClearColor();
        camera.SetClearColor(Color::White);
        const TexturePtr onWhite = Draw(game);
        camera.SetClearColor(Color::Black);
        _word = Draw(game);
        camera.SetClearColor(usual);
        for (size_t i = 0; i < _word->Pixels().size(); ++i) {
            if (Difference(_word->Pixels()[i], onWhite->Pixels()[i]) <= SameColour) _solid.push_back(i);
        }
    }
    // The share of the word's pixels that something covers in another picture of the same moment.
    double HiddenIn(const TexturePtr& picture) const {
        const auto hidden = std::ranges::count_if(
            _solid, [&](size_t i) { return Difference(_word->Pixels()[i], picture->Pixels()[i]) > Changed; });
        return static_cast<double>(hidden) / static_cast<double>(std::max<size_t>(_solid.size(), 1));
    }
    bool IsSolid() const { return _solid.size() > 1000; }  // not while a boss fades

private:
    TexturePtr _word;
    std::vector<size_t> _solid;
};

struct Tally {
    int pictures = 0, muchHidden = 0;
    double hidden = 0.0, byLabels = 0.0, byHero = 0.0;
};

void Look(const GameDriver& game, const WordBossBehaviour& boss, Tally& tally) {
    const SceneNode* letters = boss.Node().FindDescendant(UnitBody::BossLettersName);
    const auto place = UnitBody::VisibleBounds(&boss.Node());
    const Bounds view = Camera::Main()->VisibleBounds();
    if (!letters || !place || !view.Contains(place->min) || !view.Contains(place->max)) return;
    const LoneWord word(game, *letters);
    if (!word.IsSolid()) return;

    // The interface stands where thumbs need it, and bosses walk on from under it.
    const Hidden<Canvas> interface([](const Canvas& canvas) { return canvas.Node().Name() != LabelsCanvas::Name; });
    const double hidden = word.HiddenIn(Draw(game));
    if (const char* folder = std::getenv("SCREENSHOTS")) {
        game.Screenshot(
            fmt::format("{}/{:02}-{}-{:.0f}.png", folder, tally.pictures, boss.Entry().English, 100.0 * hidden));
    }
    const Hidden<Canvas> labels(All);
    const double byWorld = word.HiddenIn(Draw(game));
    const Hidden<WorldView> hero([](const WorldView& part) { return part.Node().Name() == "Player"; });
    const double byOthers = word.HiddenIn(Draw(game));
    ++tally.pictures;
    tally.muchHidden += hidden > Much;
    tally.hidden += hidden;
    tally.byLabels += hidden - byWorld;
    tally.byHero += byWorld - byOthers;
}

void GoToBoss(GameDriver& game, const WordBossBehaviour& boss) {
    SceneNode& hero = *Scene::FindByTag("Player");
    const Vector2 there = boss.Node().Position();
    const BattleMap& map = *BattleMapCache::Current();
    for (int turn = 0; turn < 16; ++turn) {
        const Vector2 place = there + Math::DirectionOf(static_cast<float>(turn) * 22.5f) * 9.0f;
        if (!map.IsWalkableForMovement(place)) continue;
        hero.SetPosition(place);
        break;
    }
    game.Run(0.2);
}

void Play(const Fight& fight, uint32_t seed, Tally& tally) {
    DataServiceLocator::Set(nullptr, nullptr);
    GameDriver game({.width = 1920, .height = 1080, .onStart = Game::Options().onStart});
    game.RunUntil([] { return Scenes::ActiveName() == "MainMenu" && !GameBootLoadingScreen::IsActive(); }, 30.0);
    Random::Seed(seed);
    GameManager& run = GameManager::Instance();
    run.CurrentVocabId = fight.book;
    for (const char* weapon : fight.weapons) run.PrepRelicPicks.push_back({.English = weapon, .WordId = -1});
    run.EquippedSkills.push_back({fight.skill, 3});
    Scenes::Load("Battle");
    game.RunUntil([] { return GameDriver::FindElement("DepartBtn") != nullptr; }, 60.0);
    game.Tap("DepartBtn");
    game.RunUntil([] { return Scene::Find<WordBossBehaviour>() != nullptr; });
    game.Run(1.5);

    const Ref<WordBossBehaviour> boss = Scene::Find<WordBossBehaviour>();
    GoToBoss(game, *boss);
    auto& health = *Scene::Find<PlayerHealth>();
    Pilot pilot(game);
    const int last = tally.pictures + PicturesOfOneFight;
    for (int moment = 0; boss && !boss->IsDead() && tally.pictures < last && moment * 0.1 < LongestFight; ++moment) {
        health.SetMaxHp(1e6f);  // the fight is to go on
        pilot.Play(0.1);
        // No pictures while the boss is announced: a banner shows its word then.
        if (moment % MomentsBetween == 0 && boss && !boss->IsDead() && Clock::Scale() == 1.0f) Look(game, *boss, tally);
    }
}

void HiddenShareOfTheBossesWord(benchmark::State& state) {
    Log::PrintToTerminal(false);
    Tally tally;
    uint32_t seed = 1;
    for (auto _ : state) {
        for (const Fight& fight : Fights) Play(fight, seed++, tally);
    }
    const auto percent = [&](double sum) { return 100.0 * sum / std::max(tally.pictures, 1); };
    state.counters["pictures"] = tally.pictures;
    state.counters["above 15 %"] = tally.muchHidden;
    state.counters["% hidden"] = percent(tally.hidden);
    state.counters["% by labels"] = percent(tally.byLabels);
    state.counters["% by the hero"] = percent(tally.byHero);
}
BENCHMARK(HiddenShareOfTheBossesWord)->Unit(benchmark::kSecond)->Iterations(1);

}  // namespace
