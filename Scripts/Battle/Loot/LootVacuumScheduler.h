// Who flies when: loot that dropped at about the same time lies together for a while, longer if it is of many kinds, and
// then takes off piece by piece, all of it in the order in which it dropped. On the game clock. Makes itself when the
// first loot drops.
#pragma once

#include <optional>
#include <vector>

#include "Engine/Scene/SceneNode.h"

class LootVacuumMotion;

class LootVacuumScheduler : public Component {
public:
    static void Register(LootVacuumMotion& loot);

    // Everything that lies or flies is the player's at once. The run's end counts what was earned, and its loot must
    // not be paid out afterwards.
    static void CollectAll();

    static float DwellSeconds(int kindCount);

    void OnLateFrame() override;

private:
    struct Cluster {
        std::vector<Ref<LootVacuumMotion>> pieces;  // oldest first, flying ones included
        double lastDropAt = 0.0;
        std::optional<double> landedAt;  // all of it
        std::optional<double> fliesAt;   // known once nothing can join any longer
    };
    static int CountKinds(const Cluster& cluster);
    static void Settle(Cluster& cluster);
    void StartNextFlight();

    std::vector<Cluster> _clusters;  // oldest first
    double _nextFlightAt = 0.0;
};
