/*
 * Keeps the button in step with _gate: trigger events and clicks change the gate first, and
 * SyncPrompt then shows its state. Derived classes join in through OnAccepted and OnPlayerLeft.
 */
#include "Battle/Features/PromptedFeature.h"

#include "Battle/Features/WorldFollowInteractButton.h"
#include "Battle/Spelling/SpellingChallengeOverlay.h"

void PromptedFeature::OfferTo(const std::string& label, float height) {
    _prompt = WorldFollowInteractButton::Create(&Node(), label, height, [this] { OnPromptClicked(); });
}

void PromptedFeature::SyncPrompt() {
    if (!_prompt) return;
    if (_gate.Consumed) return _prompt->Dispose();
    _prompt->SetVisible(_gate.PromptVisible() && IsUsable());
}

void PromptedFeature::OnTriggerEnter(Collider& other) {
    if (!ProximityInteractGate::IsPlayerCollider(&other)) return;
    _gate.EnterRange();
    SyncPrompt();
}

void PromptedFeature::OnTriggerExit(Collider& other) {
    if (!ProximityInteractGate::IsPlayerCollider(&other)) return;
    _gate.ExitRange();
    OnPlayerLeft();
    // After OnPlayerLeft, which may close the session and so change what the gate says.
    SyncPrompt();
}

void PromptedFeature::OnPromptClicked() {
    // TryActivate stands last, so a click that the other tests refuse doesn't reach the gate.
    if (!IsUsable() || SpellingChallengeOverlay::IsBlockingGameHotkeys() || !_gate.TryActivate()) return;
    SyncPrompt();
    OnAccepted();
}

void PromptedFeature::OnDestroy() {
    if (_prompt) _prompt->Dispose();
}
