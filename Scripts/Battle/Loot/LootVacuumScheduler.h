// Decides when loot flies to the player: loot that dropped at about the same time lies together for a while, longer if
// it is of many kinds, and then takes off piece by piece, in the order in which it dropped. On the game clock. Created
// when the first loot drops.
#pragma once

#include <optional>
#include <vector>

#include "Engine/Scene/SceneNode.h"

class LootVacuumMotion;

class LootVacuumScheduler : public Component {
public:
    static void Register(LootVacuumMotion& loot);

    // Gives the player at once all loot that lies or flies. The run's end calls it before it counts what was earned, so
    // that nothing is paid out afterwards.
    static void CollectAll();

    static float DwellSeconds(int kindCount);

    void OnLateFrame() override;

private:
    struct Cluster {
        std::vector<Ref<LootVacuumMotion>> pieces;  // oldest first, flying ones included
        double lastDropAt = 0.0;
        std::optional<double> landedAt;  // when its last piece landed
        std::optional<double> fliesAt;   // known once nothing can join any longer
    };
    static int CountKinds(const Cluster& cluster);
    static void Settle(Cluster& cluster);
    void StartNextFlight();

    std::vector<Cluster> _clusters;  // oldest first
    double _nextFlightAt = 0.0;
};
