/*
 * Tries moves of a box at growing distances around where it is wanted, rates each by the youngest
 * text it would cover, and stops after the first distance at which one covers nothing.
 */
#include "Battle/Feedback/FreePlace.h"

namespace {

constexpr float Step = 0.4f;
constexpr float Turns[] = {0.0f, 45.0f, -45.0f, 90.0f, -90.0f};  // degrees from the way outward
constexpr float Free = 1e9f;

}  // namespace

Vector2 FreePlace::Find(const Bounds& wanted, Vector2 outward, const Bounds& view, std::span<const Taken> taken) {
    const auto youngestAt = [&](Vector2 move) {
        const Bounds box{wanted.min + move, wanted.max + move};
        float youngest = Free;
        for (const Taken& other : taken) {
            if (other.age < youngest && other.room.Overlaps(box)) youngest = other.age;
        }
        return youngest;
    };

    Vector2 best;
    float age = youngestAt({});
    for (float way = Step; way <= FarthestWay && age < Free; way += Step) {
        for (const float turn : Turns) {
            const Vector2 move = Math::Rotate(outward, turn) * way;
            if (!view.Contains(wanted.Center() + move)) continue;
            const float there = youngestAt(move);
            // On a tie the earlier move stays, so nearer beats farther and straight outward beats
            // aside; a later one wins only by covering older texts or none.
            if (there <= age) continue;
            age = there;
            best = move;
        }
    }
    return best;
}
