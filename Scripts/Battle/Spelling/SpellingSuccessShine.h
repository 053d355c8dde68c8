// Celebrates a solved word: the message turns gold and pops up, light sweeps over its letters, sparks fly.
// Lives on the message's label and ends with it. Everything moves in real time, for the battle stands still.
#pragma once

#include <vector>

#include "Engine/Resources/Assets.h"
#include "Engine/UI/UiRect.h"

class Image;
class UiText;

class SpellingSuccessShine : public Component {
public:
    // What flies around the text is drawn in `fxParent`.
    void Play(UiRect& fxParent);

    void OnLateFrame() override;

private:
    // A light that runs past behind the letters, and one that spreads.
    struct Streak {
        Ref<Image> Img;
        float Delay, Duration, FromX, ToX, MaxAlpha;
    };
    struct Halo {
        Ref<Image> Img;
        float Delay, Duration, FromSize, ToSize, MaxAlpha;
    };
    struct Spark {
        Ref<Image> Img;
        Vector2 Vel;
        float Life, TwinklePhase, TwinkleSpeed;
        float Age = 0.0f;
    };

    Image& AddLight(const char* name, const SpritePtr& sprite, Vector2 size, Color tint);
    void AddSpark();
    void Pop() const;
    void Shimmer();
    void MoveStreaks() const;
    void SpreadHalos() const;
    void FlySparks(float seconds);

    Ref<UiText> _text;
    Ref<UiRect> _fxParent;
    Vector2 _fxOrigin;  // the text's pivot in there, from the middle
    Vector2 _textSize;
    float _baseScale = 1.0f;
    float _t = 0.0f;
    std::vector<Streak> _streaks;
    std::vector<Halo> _halos;
    std::vector<Spark> _sparks;
};
