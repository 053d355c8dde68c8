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
    virtual void OnAccepted() = 0;  // the player pressed it: a session is open
    virtual void OnPlayerLeft() {}

    ProximityInteractGate _gate;

private:
    void OnPromptClicked();

    Ref<WorldFollowInteractButton> _prompt;
};
