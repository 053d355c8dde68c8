// The start-up object: where the game's own logic begins. One exists as long as the program runs. It hands the way
// from consent to login to the start-up gate, gives every scene its controller, and leaves no pause, overlay or toast
// behind when the player returns to the menu.
#pragma once

#include <string>

#include "Engine/Scene/Component.h"

class GameBootstrap : public Component {
public:
    static void Bootstrap();  // once, before the first scene

    // --- Called back by the start-up gate ---
    void InitGameData(bool applyStarterDefaults);
    void EnterMainFlow();
    void LeaveMainFlow();  // a run as well

    void OnCreate() override;
    void OnFirstFrame() override;
    void OnApplicationFocus(bool focused) override;
    void OnApplicationPause(bool paused) override;

private:
    void OnSceneLoaded(const std::string& scene);
    static void EnsureSceneController();
    static void EnsureMainMenuVisible();
    static void ResumeAudioPlayback();
};
