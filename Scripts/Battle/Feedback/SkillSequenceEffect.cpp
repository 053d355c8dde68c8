/*
 * Makes a node that shows a row of pictures and destroys itself when the row is over. Spawn sets
 * up the view and the player, OnFrame then changes the picture, and OnLateFrame moves the node
 * along with the owner given to Follow.
 */
#include "Battle/Feedback/SkillSequenceEffect.h"

#include "Engine/Graphics/Pictures.h"

SkillSequenceEffect* SkillSequenceEffect::Spawn(Vector3 worldPos, std::vector<SpritePtr> frames, float fps,
                                                float worldWidth, float angleDeg, Color tint, int sortingOrder) {
    if (frames.empty()) return nullptr;
    SceneNode& node = SceneNode::Create("SkillSeqFx");
    node.SetPosition(worldPos);
    node.SetRotation(angleDeg);
    auto& view = node.Add<SpriteView>();
    view.SetSprite(frames.front());
    view.SetColor(tint);
    view.SetSortingOrder(sortingOrder);
    Pictures::FitWidth(view, worldWidth);

    auto& effect = node.Add<SkillSequenceEffect>();
    effect._frames = std::move(frames);
    effect._player = FramePlayer(fps);
    return &effect;
}

void SkillSequenceEffect::OnFrame() {
    const size_t frame = _player.Once(Clock::Delta(), _frames.size());
    // Leaves before the line below, as Ended is no index into _frames.
    if (frame == FramePlayer::Ended) return Node().Destroy();
    Get<SpriteView>()->SetSprite(_frames[frame]);
}

void SkillSequenceEffect::Follow(const SceneNode& owner) {
    _owner = owner;
    _fromOwner = Node().Position() - owner.Position();
}

void SkillSequenceEffect::OnLateFrame() {
    // Without an owner the node stays where Spawn put it.
    if (_owner) Node().SetPosition(_owner->DrawnPosition() + _fromOwner);
}
