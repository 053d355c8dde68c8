/*
 * Loads a picture for each of eight directions and shows the one that points to the player while
 * he is within 8 units. Farther away the figure returns to the first direction.
 */
#include "Battle/Features/NpcTeacherVisual.h"

#include <string>

#include "Battle/Feedback/EightWays.h"
#include "Battle/Units/BattleUnit.h"
#include "Engine/Base/Log.h"
#include "Engine/Resources/Resources.h"

namespace {

constexpr const char* SpriteRoot = "Art/Characters/NPC/Teacher/teacher_npc_rot_";
constexpr float FacePlayerRadius = 8.0f;
constexpr int SortingOrder = 50;

}  // namespace

void NpcTeacherVisual::OnCreate() {
    for (size_t i = 0; i < _rotSprites.size(); ++i) {
        _rotSprites[i] = Resources::LoadSprite(std::string(SpriteRoot) + EightWays::Names[i]);
    }
    if (!_rotSprites[0]) {
        Log::Warning("[NpcTeacherVisual] 未找到老师 NPC 精灵图资源 {}{}", SpriteRoot, EightWays::Names[0]);
        // _view is still empty here, and OnLateFrame would use it.
        return SetEnabled(false);
    }
    auto& view = Node().GetOrAdd<SpriteView>();
    view.SetSprite(_rotSprites[0]);
    view.SetSortingOrder(SortingOrder);
    _view = view;
    Node().SetLocalScale(Scale);
}

void NpcTeacherVisual::OnLateFrame() {
    const BattleUnit* player = BattleUnits::Player();
    if (!player) return;
    const Vector2 way = player->Node().Position() - Node().Position();
    const bool isNear = way.SqrLength() <= FacePlayerRadius * FacePlayerRadius;
    // On the same spot there is no direction to turn to, so the last one stays.
    if (isNear && way.SqrLength() < 1e-8f) return;
    const int octant = isNear ? EightWays::Of(way) : 0;
    if (octant == _currentOctant) return;
    _currentOctant = octant;
    // Just the first picture is required; where another is missing, the one shown before remains.
    if (const SpritePtr& sprite = _rotSprites[static_cast<size_t>(octant)]) _view->SetSprite(sprite);
}
