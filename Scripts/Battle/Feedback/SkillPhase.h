// One phase of a skill's pictures in the way an effect shows it. Pictures that are missing are simply not seen.
//
//     constexpr SkillPhase Hit{SkillId::Fireball, "hit", {.tint = FireTint, .order = 78, .mostFrames = 8}};
//     Hit.Play(place, {.width = 2.0f * radius});
#pragma once

#include <optional>

#include "Battle/Feedback/SkillSequenceEffect.h"
#include "Battle/Feedback/SkillVfxArt.h"

// Loops a row of pictures on its node.
class PictureLoop : public Component {
public:
    void Restart() { _player.Restart(); }
    size_t FrameCount() const { return _frames.size(); }
    void OnFrame() override;

private:
    friend struct SkillPhase;
    std::vector<SpritePtr> _frames;
    FramePlayer _player;
};

struct SkillPhase {
    struct Look {
        Color tint;
        int order = 0;
        int mostFrames = 4;
        float slowdown = 1.0f;  // of the phase's own speed
    };
    struct Size {
        float degrees = 0.0f;
        std::optional<float> width;  // else the phase's own
    };

    SkillId skill;
    const char* name;
    Look look;

    SkillSequenceEffect* Play(Vector3 at, const Size& size) const;  // once
    SkillSequenceEffect* Play(Vector3 at) const { return Play(at, Size{}); }
    // On a node that stays, over and over. None without pictures.
    PictureLoop* LoopOn(SceneNode& node, std::optional<float> width = {}) const;

    float Width() const { return SkillVfxArt::GetWorldWidth(skill, name); }
    std::vector<SpritePtr> Frames() const { return SkillVfxArt::LoadPhaseFrames(skill, name, look.mostFrames); }

private:
    float Fps() const { return SkillVfxArt::GetSequenceFps(skill, name) / look.slowdown; }
};
