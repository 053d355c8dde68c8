/*
 * Groups dropped loot into clusters and sends the pieces off one at a time. Register adds a piece
 * to the newest cluster or opens another. In each late frame, dead pieces are removed, clusters
 * that have come to rest get their take-off time, and at most one piece starts. CollectAll skips
 * all waiting and empties the list at once.
 */
#include "Battle/Loot/LootVacuumScheduler.h"

#include <algorithm>
#include <utility>

#include "Battle/Loot/LootVacuumMotion.h"
#include "Data/DataServiceLocator.h"
#include "Data/IDataService.h"
#include "Engine/Base/SharedState.h"

namespace {

constexpr double JoinSeconds = 0.2;  // between one piece and the next of the same cluster
constexpr double FlightInterval = 0.1;
constexpr float DwellBaseSeconds = 1.0f, DwellPerExtraKindSeconds = 0.3f, DwellCapSeconds = 2.4f;

SceneState<Ref<LootVacuumScheduler>> s_instance;

}  // namespace

void LootVacuumScheduler::Register(LootVacuumMotion& loot) {
    if (!*s_instance) *s_instance = SceneNode::Create("LootVacuumScheduler").Add<LootVacuumScheduler>();
    std::vector<Cluster>& clusters = (*s_instance)->_clusters;
    // A cluster with a take-off time is closed. Otherwise each piece prolongs the window: drops at
    // 0.0, 0.15 and 0.3 s all share one cluster.
    const bool joins =
        !clusters.empty() && !clusters.back().fliesAt && Clock::Now() - clusters.back().lastDropAt <= JoinSeconds;
    if (!joins) clusters.emplace_back();
    clusters.back().pieces.emplace_back(loot);
    clusters.back().lastDropAt = Clock::Now();
    // The new piece may still be in the air, so the cluster has to land anew.
    clusters.back().landedAt.reset();
}

void LootVacuumScheduler::CollectAll() {
    if (!*s_instance) return;
    // Taken out first, so that loot registered while these pieces are granted can't change the
    // list being walked.
    const std::vector<Cluster> clusters = std::exchange((*s_instance)->_clusters, {});
    const auto collect = [&clusters] {
        for (const Cluster& cluster : clusters) {
            for (const Ref<LootVacuumMotion>& piece : cluster.pieces) {
                if (piece) piece->Collect();
            }
        }
    };
    IDataService* data = DataServiceLocator::Data();
    data ? data->SaveTogether(collect) : collect();
}

float LootVacuumScheduler::DwellSeconds(int kindCount) {
    const auto extraKinds = static_cast<float>(std::max(0, kindCount - 1));
    // One kind waits 1.0 s, three kinds 1.6 s; six would make 2.5 s and are held to 2.4 s.
    return std::min(DwellBaseSeconds + DwellPerExtraKindSeconds * extraKinds, DwellCapSeconds);
}

int LootVacuumScheduler::CountKinds(const Cluster& cluster) {
    const auto& pieces = cluster.pieces;
    int kinds = 0;
    for (auto piece = pieces.begin(); piece != pieces.end(); ++piece) {
        // Counts a piece only if no earlier one is of its kind. The references are used unchecked,
        // which relies on OnLateFrame having removed the dead ones just before.
        const auto isSame = [&](const Ref<LootVacuumMotion>& earlier) { return earlier->IsOfOneKindWith(**piece); };
        if (std::none_of(pieces.begin(), piece, isSame)) ++kinds;
    }
    return kinds;
}

void LootVacuumScheduler::Settle(Cluster& cluster) {
    if (!std::ranges::all_of(cluster.pieces, [](const auto& piece) { return piece->IsLanded(); })) return;
    if (!cluster.landedAt) cluster.landedAt = Clock::Now();
    if (Clock::Now() - cluster.lastDropAt < JoinSeconds) return;
    // Counted from the landing, not from now, so the wait for late joiners is part of the dwell
    // time and doesn't prolong it.
    cluster.fliesAt = *cluster.landedAt + DwellSeconds(CountKinds(cluster));
}

void LootVacuumScheduler::OnLateFrame() {
    for (Cluster& cluster : _clusters) {
        std::erase_if(cluster.pieces, [](const auto& piece) { return !piece; });
        if (!cluster.fliesAt) Settle(cluster);
    }
    std::erase_if(_clusters, [](const Cluster& cluster) { return cluster.pieces.empty(); });
    StartNextFlight();
}

// The oldest piece on the ground holds up all others.
void LootVacuumScheduler::StartNextFlight() {
    if (Clock::Now() < _nextFlightAt) return;
    for (const Cluster& cluster : _clusters) {
        const auto next = std::ranges::find_if(cluster.pieces, [](const auto& piece) { return !piece->HasTakenOff(); });
        // All pieces here are in flight already; the cluster stays listed until they are gone.
        if (next == cluster.pieces.end()) continue;
        if (!cluster.fliesAt || Clock::Now() < *cluster.fliesAt) return;
        _nextFlightAt = Clock::Now() + FlightInterval;
        // Leaves the loop at once, because BeginFly may collect the piece on the spot, and what
        // that sets off could change the clusters.
        return (*next)->BeginFly();
    }
}
