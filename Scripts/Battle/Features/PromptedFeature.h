// The base of features that show a button to the player who stands before them: chests, the altar, the teacher.
#pragma once

#include <string>

#include "Battle/Player/ProximityInteractGate.h"
#include "Engine/Scene/SceneNode.h"

class WorldFollowInteractButton;

class PromptedFeature : public Component {
public:
    void OnTriggerEnter(Collider& other) override;
    void OnTriggerExit(Collider& other) override;
    void OnDestroy() override;

protected:
    void OfferTo(const std::string& label, float height);  // the button; the node's trigger tells when a player is near
    void SyncPrompt();

    virtual bool IsUsable() const { return true; }
    // The player pressed the button. It stays hidden until _gate.CloseSession() and SyncPrompt() are called.
    virtual void OnAccepted() = 0;
    virtual void OnPlayerLeft() {}

    ProximityInteractGate _gate;

private:
    void OnPromptClicked();

    Ref<WorldFollowInteractButton> _prompt;
};
