#include "Tests/Support/HudGallery.h"

#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Hud/BattleHud.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Data/DataServiceLocator.h"
#include "Data/WordEntry.h"
#include "Engine/Base/Text.h"
#include "Engine/Graphics/Camera.h"
#include "Tests/Support/ArmedHero.h"

namespace {

constexpr int Book = 4;

const WordEntry* WordWithLongestMeaning() {
    const WordEntry* longest = nullptr;
    for (const WordEntry& word : DataServiceLocator::Dict()->GetVocabEntries(Book)) {
        if (!longest || Text::Length16(word.Definition) > Text::Length16(longest->Definition)) longest = &word;
    }
    return longest;
}

// A battle without monsters, task and end.
class QuietBattle : public Component {
public:
    void OnFirstFrame() override { Start(CoBegin()); }

private:
    Routine CoBegin() {
        auto& map = SceneNode::Create("BattleMap").Add<BattleMap>();
        co_await map.GenerateWithProgress([](float) {});
        BattleMapCache::SetCurrent(&map);

        const ArmedHero hero(map.GetStartPosition());
        hero.node.Add<PlayerBattleVisual>();
        SceneNode& eye = SceneNode::Create("Camera");
        eye.Add<Camera>();
        eye.Add<CameraFollow>().SetTarget(&hero.node);
        eye.Get<CameraFollow>()->SnapToTarget();

        auto& hud = Node().Add<BattleHud>();
        hud.SetCommands({.SyncGameplayPause = [&hud] { hud.ApplyCombatPauseFromUi(false, false); }});
        hud.RegisterPlayer(hero.node);
        hud.BindTask(
            {.word = WordWithLongestMeaning(), .vocabId = Book, .index = 1, .total = 3, .timeRemaining = 179.0f});
    }
};

}  // namespace

void BuildHudGallery() { SceneNode::Create("QuietBattle").Add<QuietBattle>(); }
