// The start-up gate: the only way into the game. It asks for consent, installs the dictionary, starts the store's
// library, checks for a forced update, signs the player in, applies the age rules and opens the player's progress. No
// step can be skipped: a player whom it stops can try again or quit. Only the cloud may be out of reach.
//
// It exists as long as the program runs. When another account signs in, or the age rules end the game, it begins again
// with signing in.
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
    Ref<SceneNode> _bootBlocker;  // catches touches, so that none reaches a menu below it
    std::string _account;         // that is signing in or has signed in
    bool _pressed = false;        // the button of the open dialog
    std::optional<GameHealthReminderDialog::Choice> _healthChoice;
};
