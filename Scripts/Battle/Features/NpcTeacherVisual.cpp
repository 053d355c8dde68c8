#include "Battle/Features/NpcTeacherVisual.h"

#include <string>

#include "Battle/Units/BattleUnit.h"
#include "Engine/Base/Log.h"
#include "Engine/Resources/Resources.h"

namespace {

constexpr const char* SpriteRoot = "Art/Characters/NPC/Teacher/teacher_npc_rot_";
constexpr const char* RotSuffixes[] = {"south", "south-east", "east", "north-east",
                                       "north", "north-west", "west", "south-west"};
constexpr float FacePlayerRadius = 8.0f;
constexpr int SortingOrder = 50;

}  // namespace

void NpcTeacherVisual::OnCreate() {
    for (size_t i = 0; i < _rotSprites.size(); ++i) {
        _rotSprites[i] = Resources::LoadSprite(std::string(SpriteRoot) + RotSuffixes[i]);
    }
    if (!_rotSprites[0]) {
        Log::Warning(std::string("[NpcTeacherVisual] 未找到老师 NPC 精灵图资源 ") + SpriteRoot + RotSuffixes[0]);
        return SetEnabled(false);
    }
    auto& view = Node().GetOrAdd<SpriteView>();
    view.SetSprite(_rotSprites[0]);
    view.SetSortingOrder(SortingOrder);
    _view = view;
    Node().SetLocalScale(Scale);
}

int NpcTeacherVisual::OctantOf(Vector2 direction) {
    return Math::RoundToInt(Math::Repeat(Math::AngleOf(direction) + 90.0f, 360.0f) / 45.0f) % 8;
}

void NpcTeacherVisual::OnLateFrame() {
    const BattleUnit* player = BattleUnits::Player();
    if (!player) return;
    const Vector2 way = player->Node().Position() - Node().Position();
    const bool isNear = way.SqrLength() <= FacePlayerRadius * FacePlayerRadius;
    if (isNear && way.SqrLength() < 1e-8f) return;
    const int octant = isNear ? OctantOf(way) : 0;
    if (octant == _currentOctant) return;
    _currentOctant = octant;
    if (const SpritePtr& sprite = _rotSprites[static_cast<size_t>(octant)]) _view->SetSprite(sprite);
}
