/*
 * Chooses the landmark that is most worth a walk and presses the button it offers. Next sticks to
 * one place until IsOver, then lets it rest and asks Nearest for another. Use ends an errand by
 * moving its deadline into the past, so the following Next moves on. All times are the game's
 * Clock.
 */
#include "Tests/Support/Errands.h"

#include "Battle/Features/SpellingAltar.h"
#include "Battle/Features/TreasureChest.h"
#include "Battle/Map/MapLandmark.h"

namespace {

constexpr float Hurt = 0.8f, Rested = 0.95f;  // shares of the health
constexpr double LongestErrand = 30.0;        // seconds, after which it gives up
constexpr double TurnRests = 90.0;            // until the same place can have another turn

// From where the hero is, in units: as far as such a place is worth the way.
float WorthWithin(MapLandmark::Kind kind) {
    switch (kind) {
        case MapLandmark::Kind::Spring: return 35.0f;
        case MapLandmark::Kind::Shop: return 30.0f;
        case MapLandmark::Kind::Altar: return 25.0f;
        case MapLandmark::Kind::Chest: return 18.0f;
        case MapLandmark::Kind::Crystal: return 0.0f;
    }
    return 0.0f;
}

// What stands on the button that hovers over it.
const char* OfferOf(MapLandmark::Kind kind) {
    switch (kind) {
        case MapLandmark::Kind::Shop: return "打开商店";
        case MapLandmark::Kind::Altar: return "打开祭坛";
        default: return "打开宝箱";
    }
}

}  // namespace

const SceneNode* Errands::Next() {
    if (_place && !IsOver()) return _place.Get();
    // It rests however the errand ended: used, out of time, or no longer worth it.
    if (_place) _restsUntil[_place->Id()] = Clock::Now() + TurnRests;
    _place = Nearest();
    _until = Clock::Now() + LongestErrand;
    return _place.Get();
}

bool Errands::Use() {
    const auto* landmark = _place ? _place->Get<MapLandmark>() : nullptr;
    if (!landmark || !_game.Tap(OfferOf(landmark->What))) return false;
    _until = 0.0;  // it had its turn, however it ends
    return true;
}

// Looks into _place without checking it, so the caller has to.
bool Errands::IsOver() const { return Clock::Now() > _until || !IsWorthIt(*_place); }

const SceneNode* Errands::Nearest() const {
    const SceneNode* nearest = nullptr;
    float best = 1.0f;
    for (const auto* landmark : Scene::FindAll<MapLandmark>()) {
        const SceneNode& place = landmark->Node();
        const auto turn = _restsUntil.find(place.Id());
        // Distance as a share of what the kind is worth: a chest 9 units away (0.5) beats a spring
        // at 21 (0.6). From 1 on it is too far.
        const float distance = Distance(place.Position(), _hero->Node().Position()) / WorthWithin(landmark->What);
        // Written as a negation so that crystals drop out even at distance zero, where 0 / 0 gives
        // NaN.
        if (!(distance < best) || !IsWorthIt(place)) continue;
        if (turn != _restsUntil.end() && turn->second > Clock::Now()) continue;
        best = distance;
        nearest = &place;
    }
    return nearest;
}

bool Errands::IsWorthIt(const SceneNode& place) const {
    const auto* landmark = place.Get<MapLandmark>();
    if (!landmark) return false;
    switch (landmark->What) {
        // Two limits, so that it doesn't waver: a spring is chosen below 0.8 of the health and,
        // once chosen, kept until 0.95.
        case MapLandmark::Kind::Spring: return _hero->HpNormalized() < (_place.Get() == &place ? Rested : Hurt);
        case MapLandmark::Kind::Shop: return _purse.WantsToShop();
        case MapLandmark::Kind::Altar: return place.Get<SpellingAltar>() && place.Get<SpellingAltar>()->IsLit();
        case MapLandmark::Kind::Chest: return place.Get<TreasureChest>() && !place.Get<TreasureChest>()->IsOpened();
        case MapLandmark::Kind::Crystal: return false;
    }
    return false;
}
