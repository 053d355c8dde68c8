/*
 * Folds the stats of all equipped relics into one record, and decides which weapons get it. AnyJ
 * supplies the hasJ that IsGunFedIndex needs to let the second weapon in.
 */
#include "Word/RelicGunMods.h"

#include "Word/RelicDeliveryRules.h"

RelicGunMods RelicGunChannel::SumFromStats(const std::vector<RelicStats>& all) {
    RelicGunMods sum;
    for (const RelicStats& relic : all) {
        sum.ScalePercent += relic.ScalePercent;
        sum.FireRatePercent += relic.FireRatePercent;
        sum.HomingDegPerSec += relic.ProjectileHomingTurnRateDegPerSec;
        sum.DurationPercent += relic.DurationPercent;
        sum.ExtraProjectiles += relic.ExtraProjectileCount;
        sum.RicochetCount += relic.ProjectileRicochetCount;
        sum.SplitCount += relic.SplitCount;
        sum.OrbitSatelliteCount += relic.OrbitSatelliteCount;
        // Factors multiply where the other members add: 2 and 3 make 6. The lower limit of 1 keeps
        // a relic with 0 from wiping out the product.
        sum.ConjunctionMul *= std::max(1, relic.ConjunctionProjectileMul);
        sum.PenetrateLayers += static_cast<int>(relic.Penetrate);
        // A relic that only sets the flag counts as one backshot; a larger count wins over the
        // flag.
        sum.BackshotCount += std::max(relic.BackshotCount, relic.Backshot ? 1 : 0);
        sum.ProjectileArcDpsPercent += relic.ProjectileArcDpsPercent;
    }
    return sum;
}

bool RelicGunChannel::AnyJ(const std::vector<RelicStats>& all) {
    return std::ranges::any_of(all, &RelicStats::GrantsSecondDeliveryGun);
}

bool RelicGunChannel::IsGunFedIndex(const std::vector<std::string>& englishes, int index, bool hasJ) {
    using RelicDeliveryRules::IndexOfNthDelivery;
    // IndexOfNthDelivery returns -1 for a missing weapon, which a negative index would otherwise
    // match.
    if (index < 0) return false;
    return index == IndexOfNthDelivery(englishes, 1) || (hasJ && index == IndexOfNthDelivery(englishes, 2));
}
