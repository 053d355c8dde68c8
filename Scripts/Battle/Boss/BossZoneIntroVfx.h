// Announces a word boss when the player first sees it: the battle slows down, the edges of the screen pulse red, and a
// banner tells the word, what it means, what to beware of and an example. Runs on real time, also behind panels, and is
// gone by itself, or soon after the boss or the player.
#pragma once

#include <string>

#include "Engine/Scene/Component.h"

class Image;
class UiGroup;
class UiRect;

class BossZoneIntroVfx : public Component {
public:
    // Lines without a text are left out.
    static void Show(const std::string& english, const std::string& definition, const std::string& phraseExample,
                     const std::string& threatLine);

    void OnCreate() override;
    void OnDestroy() override;

private:
    void Build(const std::string& english, const std::string& definition, const std::string& phraseExample,
               const std::string& threatLine);
    Routine CoPlay();
    Routine CoLeave(float seconds);
    void LeaveEarly();
    void ShowVignette(float strength);

    Ref<UiGroup> _group;
    Ref<Image> _vignette;
    Ref<UiRect> _banner;
    RoutineHandle _playing;
};
