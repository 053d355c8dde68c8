/*
 * Shows a phase's pictures either as an effect spawned at a place or as a loop on a given node,
 * where PictureLoop changes the sprite by game time.
 */
#include "Battle/Feedback/SkillPhase.h"

#include "Engine/Graphics/Pictures.h"

void PictureLoop::OnFrame() {
    // A single picture stays as LoopOn has set it.
    if (_frames.size() > 1) Get<SpriteView>()->SetSprite(_frames[_player.Loop(Clock::Delta(), _frames.size())]);
}

SkillSequenceEffect* SkillPhase::Play(Vector3 at, const Size& size) const {
    return SkillSequenceEffect::Spawn(at, Frames(), Fps(), size.width.value_or(Width()), size.degrees, look.tint,
                                      look.order);
}

PictureLoop* SkillPhase::LoopOn(SceneNode& node, std::optional<float> width) const {
    std::vector<SpritePtr> frames = Frames();
    // Leaves before anything is added, so the node stays unchanged; callers have to expect null.
    if (frames.empty()) return nullptr;
    auto& view = node.Add<SpriteView>();
    view.SetSprite(frames.front());
    view.SetColor(look.tint);
    view.SetSortingOrder(look.order);
    Pictures::FitWidth(view, width.value_or(Width()));
    auto& loop = node.Add<PictureLoop>();
    loop._frames = std::move(frames);
    loop._player = FramePlayer(Fps());
    return &loop;
}
