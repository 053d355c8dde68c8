// The start-up object: where the game's own logic begins. One exists as long as the program runs. It starts the gate
// that leads from consent to login (PlatformBootstrapRunner), gives every scene its controller, and removes pauses,
// overlays and toasts when the player returns to the menu.
#pragma once

#include <string>

#include "Engine/Scene/Component.h"

class GameBootstrap : public Component {
public:
    static void Bootstrap();  // once, before the first scene

    // --- Called back by the start-up gate ---
    void InitGameData(bool applyStarterDefaults);
    void EnterMainFlow();
    void LeaveMainFlow();  // to the sign-in screens, also out of a run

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
