// Whether something on the map offers itself to the player who stands before it: the shop, the altar, a chest.
#pragma once

class Collider;

class ProximityInteractGate {
public:
    bool InRange = false;      // the player stands in its trigger
    bool SessionOpen = false;  // its panel or challenge is open
    bool Consumed = false;     // used up for good

    bool PromptVisible() const { return InRange && !SessionOpen && !Consumed; }

    void EnterRange() { InRange = InRange || !Consumed; }
    void ExitRange() { InRange = false; }  // an open session goes on
    bool TryActivate() {
        if (!PromptVisible()) return false;
        SessionOpen = true;
        return true;
    }
    void CloseSession() { SessionOpen = false; }
    void Consume() {
        SessionOpen = false;
        Consumed = true;
    }

    static bool IsPlayerCollider(const Collider* other);
};
