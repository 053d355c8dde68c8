// Making the cave and the hero behind the load screen: the part of BattleController that runs once.
#include <utility>

#include "Audio/GameMusic.h"
#include "Battle/Features/CaveFeatures.h"
#include "Battle/Feedback/CameraFollow.h"
#include "Battle/Feedback/FloatingDamageNumber.h"
#include "Battle/Flow/BattleController.h"
#include "Battle/Flow/BattleLoadScreen.h"
#include "Battle/Map/BattleMap.h"
#include "Battle/Player/PlayerAttackRecord.h"
#include "Battle/Player/PlayerBattleVisual.h"
#include "Battle/Player/PlayerCombatBuffs.h"
#include "Battle/Player/PlayerCombatState.h"
#include "Battle/Player/PlayerController.h"
#include "Battle/Player/PlayerHealth.h"
#include "Battle/Player/PlayerInventory.h"
#include "Battle/Player/PlayerMana.h"
#include "Battle/Player/PlayerRevival.h"
#include "Battle/Player/PlayerStats.h"
#include "Battle/Player/RelicEquipment.h"
#include "Battle/Player/SkillLoadout.h"
#include "Battle/Relics/Forms/RelicM3OrbitingShieldController.h"
#include "Battle/Relics/PlayerAutoAttack.h"
#include "Battle/Skills/Auras/SkillPassiveAuraHost.h"
#include "Battle/Skills/SkillAimIndicator.h"
#include "Battle/Skills/SkillController.h"
#include "Core/GameManager.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/SpriteView.h"
#include "Engine/Physics/Collider.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Scene/SceneNode.h"
#include "UI/UiPalette.h"

namespace {

// The side of the hero's collider and of the plain square drawn when there is no picture.
constexpr float PlayerBoxSize = 0.8f;

// Clears the packed items as well: the next battle begins with what is packed for that one.
void GiveStarterItems(PlayerInventory& inventory) {
    GameManager& game = GameManager::Instance();
    if (game.StarterItemStacks.empty()) return;
    // The exchange hands the packed things over and leaves empty ones behind in the same step, so
    // they can't be given out twice.
    inventory.ApplyStarterLoadout(std::exchange(game.StarterItemStacks, {}), std::exchange(game.StarterQuickBar, {}));
}

}  // namespace

// Expects _run with its level and HUD already set. The order follows what each step needs: the map
// gives the start position, and the camera, the spawner and the HUD need the player. The frames
// waited for in between let the load screen show its progress.
Routine BattleController::CreateMapAndPlayerRoutine(Ref<BattleLoadScreen> loadUi) {
    _run->map = SceneNode::Create("BattleMap").Add<BattleMap>();
    // The level and the feature makers are handed over before generation begins.
    _run->map->SetRunVocabLevel(_run->vocabLevel);
    _run->map->SetFeatureMakers(CaveFeatures::Makers());
    // Maps the generator's 0 to 1 onto the bar's 0.03 to 0.95, so half done shows as 0.49. The
    // callback holds its own Ref and tests it, as it may be called when the screen is gone.
    const std::function<void(float)> report = [loadUi](float progress) {
        if (loadUi) loadUi->SetProgress(0.03f + 0.92f * progress);
    };
    co_await _run->map->GenerateWithProgress(report);
    loadUi->SetProgress(0.95f);
    co_await NextFrame();

    _run->map->SpawnNpcShops(1);
    // Comes after the shops are placed and before the start position is asked for, so the hero is
    // put into the repaired cave.
    _run->map->ValidateAndRepairStructure();
    CreatePlayer(_run->map->GetStartPosition());
    loadUi->SetProgress(0.97f);
    co_await NextFrame();

    SetUpCamera();
    FloatingDamageNumber::Prewarm();
    loadUi->SetProgress(0.985f);
    co_await NextFrame();

    _run->spawner = Node().Add<LetterMonsterSpawner>();
    _run->spawner->Init(_run->vocabLevel, _run->Game().CurrentVocabId, *_run->player);
    _run->hud->RegisterPlayer(*_run->player);
    // The HUD must know the player by now. Waiting for it here keeps the rehearsal behind the load
    // screen, before the bar is full.
    co_await _run->hud->CoRehearse();
    loadUi->SetProgress(1.0f);
    if (GameMusic* music = GameMusic::Instance()) music->EnterCombat();
    co_await NextFrame();
}

// Builds the hero as one node. What was packed is put in along the way: the loadout is filled
// before SkillController is added, and the starter relics are applied before PlayerAutoAttack is.
void BattleController::CreatePlayer(Vector2 position) {
    SceneNode& player = SceneNode::Create("Player");
    player.SetTag("Player");
    player.SetPosition(Vector3{position, 0.0f});
    player.Add<PhysicsBody>();
    player.Add<PlayerCombatBuffs>();
    player.Add<PlayerController>();
    player.Add<PlayerHealth>();
    player.Add<PlayerMana>();
    player.Add<PlayerStats>();
    player.Add<PlayerAttackRecord>();
    player.Add<BoxCollider>().SetSize({PlayerBoxSize, PlayerBoxSize});
    player.Add<PlayerBattleVisual>();
    player.Add<PlayerCombatState>();
    GiveStarterItems(player.Add<PlayerInventory>());
    player.Add<PlayerRevival>();
    // InitRun has made sure that these entries aren't empty.
    player.Add<SkillLoadout>().FromEntries(GameManager::Instance().EquippedSkills);
    player.Add<SkillController>();
    player.Add<SkillPassiveAuraHost>();
    player.Add<SkillAimIndicator>();
    player.Add<RelicEquipment>().ApplyStarterFromGameManager();
    player.Add<PlayerAutoAttack>();
    player.Add<RelicM3OrbitingShieldController>();
    // Without any picture of the hero a plain square walks.
    const SpriteView* view = player.Get<SpriteView>();
    // No line above adds a SpriteView by name, so both the view and its picture are tested.
    if (!view || !view->GetSprite()) {
        // Quad gets half of each side, 0.4 for a box of 0.8, so the square covers the collider.
        player.Add<MeshView>().SetMesh(Mesh::Quad(PlayerBoxSize / 2.0f, PlayerBoxSize / 2.0f, UiPalette::CtaPressed));
    }
    // Set last, so that _run refers to a hero with its parts in place.
    _run->player = player;
}

void BattleController::SetUpCamera() {
    Camera* camera = Camera::Main();
    // Without a main camera the run goes on and _run->camera stays unset.
    if (!camera) return;
    camera->SetSize(CameraFollow::UsualOrthoSize);
    camera->SetClearColor(UiPalette::SurfaceDeep);
    // Uses a CameraFollow that is already on the camera, so that two don't steer it.
    CameraFollow& follow = camera->Node().GetOrAdd<CameraFollow>();
    follow.SetDefaultOrthoSize(CameraFollow::UsualOrthoSize);
    follow.SetTarget(_run->player.Get());
    // Needs the target set above. It puts the camera on the hero at once, while the load screen
    // still covers the view.
    follow.SnapToTarget();
    _run->camera = follow;
}
