// The start-up gate: the only way into the game. It asks for consent, installs the dictionary, starts the store's
// library, sees to the newest version, a signed-in player and the age rules, and opens the player's progress. There is no
// way around a step: whoever can't pass may try again or leave. Only the cloud can do without.
//
// It stays for as long as the program runs. When another player signs in, or the age rules end the game, the way begins
// anew.
#pragma once

#include <functional>
#include <optional>
#include <string>

#include "Boot/GateScreen.h"
#include "Engine/Scene/Component.h"
#include "Platform/GameHealthReminderDialog.h"

class GameBootstrap;

class PlatformBootstrapRunner : public Component {
public:
    void Run(GameBootstrap& bootstrap);  // returns at once

    void OnApplicationPause(bool paused) override;
    void OnApplicationQuit() override;
    void OnDestroy() override;

private:
    struct Hurdle;
    static const Hurdle SdkStart, UpdateCheck;

    Routine CoRun();

    // --- Once ---
    Routine CoShowPrivacyUntilAccepted(std::string openId);
    Routine CoPass(const Hurdle& hurdle);
    Routine CoAskToTryAgain(GateScreen::Texts texts, std::function<bool()> isSolved);

    // --- For every player ---
    Routine CoLoginAndComplianceGate();
    Routine CoSignIn();
    Routine CoShowHealthReminderUntilResolved();
    Routine CoOpenProgress();
    Routine CoTellAboutSave();
    Routine CoFinishBootstrap();
    bool MayPlay() const;

    void EnsureBootBlocker();

    Ref<GameBootstrap> _bootstrap;
    Ref<SceneNode> _bootBlocker;  // no touch gets past it to a menu below
    std::string _account;         // who passes, or has passed
    bool _pressed = false;        // the button that a dialog waits for
    std::optional<GameHealthReminderDialog::Choice> _healthChoice;
};
