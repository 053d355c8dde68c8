// Small signs over a unit's head while the auras of letters work on it. An aura calls Ensure… again and again; a sign
// vanishes a quarter of a second after the last call.
#pragma once

#include <array>

#include "Battle/Units/NonBodyOverlay.h"
#include "Engine/Scene/SceneNode.h"

class LetterAuraStatusPips : public NonBodyOverlay {
public:
    static constexpr int Order = 210;  // above the body as it is posed in this frame
    static constexpr const char* RootName = "LetterAuraStatusPips";

    static void EnsureSlow(SceneNode* unit) { Pulse(unit, Slow); }
    static void EnsureSpeedUp(SceneNode* unit) { Pulse(unit, SpeedUp); }
    static void EnsureHeal(SceneNode* unit) { Pulse(unit, Heal); }
    static void EnsureEmpower(SceneNode* unit) { Pulse(unit, Empower); }

    void OnLateFrame() override;

private:
    enum PipKind { Slow, SpeedUp, Heal, Empower, KindCount };

    static void Pulse(SceneNode* unit, PipKind kind);
    void EnsurePip(PipKind kind);
    void PlaceAtHead(const SceneNode& unit);
    void Arrange();

    struct Pip {
        Ref<SceneNode> node;  // made at its first pulse
        double until = 0.0;   // game clock
    };
    std::array<Pip, KindCount> _pips;
    bool _hasFixedPlaces = false;  // on the player's side; over monsters the signs close up
};
