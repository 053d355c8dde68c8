// How an ally looks: turned to where it goes or strikes, walking and attacking. Without its sheets it is a single picture,
// mirrored, and without that a plain square.
#pragma once

#include <vector>

#include "Battle/Feedback/FramePlayer.h"
#include "Core/SkillId.h"
#include "Engine/Resources/Assets.h"
#include "Engine/Scene/SceneNode.h"

class SpriteView;

class SummonBody : public Component {
public:
    struct Look {
        SkillId skill;
        int directions;  // of its sheets, counter-clockwise from south
        float width;
        float secondsPerStep, secondsPerAttackFrame;
        float muzzle;  // how far ahead of its middle it strikes
    };
    static SummonBody& Create(SceneNode& unit, const char* name, const Look& look);

    void Face(Vector2 direction, bool isMoving);
    void PlayAttack(Vector2 direction);
    Vector2 Muzzle() const;
    void SetVisible(bool visible);

    void OnFrame() override;

private:
    using Frames = std::vector<SpritePtr>;
    const Frames& Row(bool attack) const;
    void ShowSingle();

    const Look* _look = nullptr;
    Ref<SpriteView> _view;
    Vector2 _facing{1.0f, 0.0f};
    bool _isMoving = false, _isAttacking = false;
    FramePlayer _steps, _attack;
};
