/*
 * Turns a body into pieces, one for each visible sprite or, failing those, each visible mesh, and
 * throws their chunks out as particles. Play and PlayBoss pick a profile and record its duration;
 * Spawn scales it by the force of the kill, gathers the pieces and hands them to a new effect
 * node. That node fires each piece once its delay has passed, hiding the body part in the same
 * step, and destroys itself after the last has played out. The pieces must be built before firing
 * begins, because firing hides what they are read from.
 */
#include "Battle/Enemies/MonsterDeathShatterVfx.h"

#include <algorithm>

#include "Battle/Enemies/MonsterDeathVfx.h"
#include "Battle/Feedback/CombatImpactFeedback.h"
#include "Battle/Units/UnitBody.h"
#include "Engine/Base/Colors.h"
#include "Engine/Base/Random.h"
#include "Engine/Base/SharedState.h"
#include "Engine/Graphics/MeshView.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/SpriteView.h"

namespace {

constexpr float BossLetterStagger = 0.06f;  // seconds from one letter to the next
constexpr float Afterglow = 0.04f;          // how much longer than its pieces the effect lives

constexpr int ChunkOrder = 86, FlashOrder = 88;

// How much of a direction comes from the hit and how much from where in the body the chunk was.
constexpr float OutwardShare = 0.32f, SplashShare = 1.9f;
constexpr float JitterWithSplash = 0.324f, JitterWithout = 0.504f;

// Beside every chunk flies a smaller, brighter and faster spark.
constexpr float SparkSize = 0.48f, SparkSpeed = 1.55f, SparkLife = 0.62f;
constexpr float SmallestChunk = 0.08f, SmallestSpark = 0.05f;
constexpr float ChunkWhiteness = 0.18f, SparkWhiteness = 0.55f;
constexpr float ChunkSpin = 160.0f, SparkSpin = 280.0f;  // degrees a second at most

constexpr float FlashShare = 0.34f, ShortestFlash = 0.22f;  // of the duration; seconds
constexpr Color FlashColor{1.0f, 0.97f, 0.82f};
constexpr float FlashSpread = 1.8f;

// Shared by the effects of a scene: how many are enabled, and the duration announced by the latest
// call to play one, which stays after that effect has ended.
struct Playing {
    int count = 0;
    float lastDuration = 0.0f;
};
SceneState<Playing> s_playing;

// Without a texture particles are hard-edged squares.
ProcessState<MaterialPtr> s_pixels{[] { return Material::Alpha(); }};
ProcessState<MaterialPtr> s_light{[] { return Material::Additive(); }};

// The rate is zero, so particles come only from explicit Emit calls. The room must therefore cover
// everything the caller is going to emit.
ParticleSystem& AddSystem(SceneNode& parent, const char* name, Vector2 center, float duration, size_t room,
                          MaterialPtr material, int order) {
    SceneNode& node = SceneNode::Create(name, &parent);
    node.SetPosition(center);
    auto& system = node.Add<ParticleSystem>();
    system.duration = duration;
    system.loop = false;
    system.realTime = true;
    system.worldSpace = true;
    system.rate = 0.0f;
    system.maxParticles = static_cast<int>(room);
    system.SetMaterial(std::move(material));
    system.SetSortingOrder(order);
    return system;
}

}  // namespace

// --- Starting the effect ---

const MonsterDeathShatterVfx::ShatterProfile& MonsterDeathShatterVfx::ResolveProfile(int qualityTier, bool isBoss) {
    // chunks, seconds, slowest, fastest, lift, size, flashes
    static constexpr ShatterProfile ByTier[] = {
        {96, 0.93f, 1.53f, 3.87f, 0.396f, 2.15f, 18, {}},
        {112, 1.03f, 1.71f, 4.14f, 0.468f, 2.3f, 22, {}},
        {128, 1.1f, 1.89f, 4.41f, 0.54f, 2.45f, 26, {}},
        {148, 1.2f, 2.07f, 4.86f, 0.612f, 2.6f, 32, {}},
    };
    // The chunk limit holds for each letter, so a word of five letters may already reach 500
    // chunks and as many sparks.
    static constexpr ShatterProfile BossLetter = {100, 1.2f, 2.07f, 4.86f, 0.612f, 2.6f, 24, {}};
    // Tiers outside the table use its nearest row: -1 counts as 0, and 7 as 3.
    return isBoss ? BossLetter : ByTier[Math::Clamp(qualityTier, 0, 3)];
}

// The last letter starts one stagger later for every letter before it. Five letters take 1.2 + 4 ×
// 0.06 = 1.44 seconds, which outlasts the dissolve of 7 / 12 = 0.58 seconds. The afterglow isn't
// included, so the node lives slightly longer than this says.
float MonsterDeathShatterVfx::DurationFor(int qualityTier, bool isBoss, int letterCount) {
    const float duration = ResolveProfile(qualityTier, isBoss).duration;
    if (!isBoss) return duration;
    const float last = BossLetterStagger * static_cast<float>(std::max(letterCount - 1, 0));
    return std::max(duration + last, MonsterDeathVfx::DissolveAnimationDuration);
}

int MonsterDeathShatterVfx::ActiveCount() { return s_playing->count; }
float MonsterDeathShatterVfx::LastPlayedDuration() { return s_playing->lastDuration; }

bool MonsterDeathShatterVfx::Play(SceneNode* source, int qualityTier) {
    if (!source) return false;
    // Set before the pieces are built, so it changes even when Spawn finds nothing to break and
    // returns false.
    s_playing->lastDuration = DurationFor(qualityTier, false, 1);
    return Spawn(*source, ResolveProfile(qualityTier, false), false);
}

bool MonsterDeathShatterVfx::PlayBoss(SceneNode* source) {
    if (!source) return false;
    MonsterDeathVfx::PlayBossDissolve(source->Position(), source);
    // Has to be counted before Spawn, which hides the first letter at once and would make the
    // count too low.
    const auto letters = static_cast<int>(UnitBody::VisibleSprites(*source).size());
    s_playing->lastDuration = DurationFor(0, true, letters);
    return Spawn(*source, ResolveProfile(0, true), true);
}

// Takes the profile by value, because the force and the direction of this one kill are written
// into it and the table is shared by all deaths.
bool MonsterDeathShatterVfx::Spawn(SceneNode& source, ShatterProfile profile, bool isBoss) {
    const float force = CombatImpactFeedback::ConsumeKillPresentation(&source);
    profile.speedMin *= force;
    profile.speedMax *= force;
    profile.lift *= force;
    profile.splashDir = CombatImpactFeedback::ConsumeImpactDir(&source);

    // Without a stagger every piece has a delay of zero, so all parts of an ordinary monster burst
    // together.
    std::vector<Piece> pieces = BuildPieces(source, profile.maxChunks, isBoss ? BossLetterStagger : 0.0f);
    if (pieces.empty()) return false;

    SceneNode& node = SceneNode::Create(isBoss ? "BossDeathShatterVfx" : "MonsterDeathShatter");
    node.SetPosition(source.Position());
    auto& effect = node.Add<MonsterDeathShatterVfx>();
    effect._profile = profile;
    // The pieces are sorted by delay, so the last one decides the lifetime: for five boss letters
    // 0.24 + 1.2 + 0.04 = 1.48 seconds. This must be read before the pieces are moved away.
    effect._life = pieces.back().delay + profile.duration + Afterglow;
    effect._pieces = std::move(pieces);
    // Fires whatever has no delay right now. An ordinary monster is thus hidden before Play
    // returns, and a boss loses its leftmost letter without waiting for a frame.
    effect.FireDuePieces();
    return true;
}

std::vector<MonsterDeathShatterVfx::Piece> MonsterDeathShatterVfx::BuildPieces(const SceneNode& source, int maxChunks,
                                                                               float stagger) {
    std::vector<Piece> pieces;
    // Keeps the chunks and the centre as they are at this moment, so a letter that bursts later
    // does so where it stood now. When no chunks are passed, as for meshes, they are made from the
    // bounds and a single colour.
    const auto add = [&](WorldView& body, std::vector<ShatterChunk> chunks, Color color) {
        const Bounds bounds = body.WorldBounds();
        if (chunks.empty()) chunks = BodyPixelChunks::BuildBoundsFallback(bounds, color);
        pieces.push_back({.body = body, .center = bounds.Center(), .chunks = std::move(chunks)});
    };
    for (SpriteView* sprite : UnitBody::VisibleSprites(source)) {
        add(*sprite, BodyPixelChunks::BuildFromSprite(*sprite, maxChunks), sprite->GetColor());
    }
    // Meshes count only when no sprite is visible; a body with both breaks by its sprites alone.
    if (pieces.empty()) {
        for (MeshView* mesh : UnitBody::VisibleMeshes(source)) add(*mesh, {}, mesh->GetColor());
    }
    // Sorting comes before the delays are dealt out, so that they rise from left to right. Pieces
    // with the same x keep the order in which they were found.
    std::ranges::stable_sort(pieces, {}, [](const Piece& piece) { return piece.center.x; });
    for (size_t i = 0; i < pieces.size(); ++i) pieces[i].delay = static_cast<float>(i) * stagger;
    return pieces;
}

// --- Playing ---

void MonsterDeathShatterVfx::OnEnable() { ++s_playing->count; }
void MonsterDeathShatterVfx::OnDisable() { s_playing->count = std::max(s_playing->count - 1, 0); }

// A long frame may make several letters due at once; they all fire in it, before the node can be
// destroyed.
void MonsterDeathShatterVfx::OnFrame() {
    _elapsed += Clock::RealDelta();
    FireDuePieces();
    if (_elapsed >= _life) Node().Destroy();
}

void MonsterDeathShatterVfx::FireDuePieces() {
    for (Piece& piece : _pieces) {
        if (piece.fired || piece.delay > _elapsed) continue;
        // Marked so that later frames pass over it; the piece stays in the list until the effect
        // ends.
        piece.fired = true;
        // Hides the whole node and not only the view, because a hit flash may lie over the letter.
        if (piece.body) piece.body->Node().SetActive(false);
        EmitChunks(piece);
        EmitFlash(piece.center);
    }
}

void MonsterDeathShatterVfx::EmitChunks(const Piece& piece) {
    // Room for two particles from every chunk, itself and its spark.
    ParticleSystem& system = AddSystem(Node(), "ShatterBurst", piece.center, _profile.duration, 2 * piece.chunks.size(),
                                       *s_pixels, ChunkOrder);
    // They leave fast and slow down to a drift.
    system.speedOverLife = Curve::Keys({{0.0f, 1.55f, 0.0f, -4.2f},
                                        {0.2f, 0.72f, -1.6f, -1.1f},
                                        {0.55f, 0.24f, -0.6f, -0.35f},
                                        {1.0f, 0.08f, -0.12f, 0.0f}});
    // These times are shares of each particle's own life, so sparks fade earlier than chunks. At
    // tier 0 a chunk lives 0.93 seconds and a spark 0.93 × 0.62 = 0.58.
    system.colorOverLife = Gradient({}, {{0.0f, 1.0f}, {0.38f, 1.0f}, {0.72f, 0.7f}, {1.0f, 0.0f}});
    system.sizeOverLife = Curve::Eased({{0.0f, 1.15f}, {0.22f, 1.0f}, {1.0f, 0.55f}});
    system.Play();

    for (const ShatterChunk& chunk : piece.chunks) {
        // Composed once for both particles: the spark flies ahead of its chunk in the same
        // direction.
        const Vector2 velocity = ComposeVelocity(chunk.position - piece.center);
        // The minimum sizes are applied after scaling. A chunk of 0.02 at tier 0 becomes 0.043 and
        // is raised to 0.08; its spark would be 0.021 and is raised to 0.05.
        const float size = chunk.size * _profile.sizeMul, rotation = Random::Range(0.0f, 360.0f);
        system.Emit({.position = chunk.position,
                     .velocity = velocity,
                     .color = Colors::Brighten(chunk.color, ChunkWhiteness),
                     .size = std::max(size, SmallestChunk),
                     .rotation = rotation,
                     .spin = Random::Range(-ChunkSpin, ChunkSpin),
                     .lifetime = _profile.duration});
        system.Emit({.position = chunk.position,
                     .velocity = velocity * SparkSpeed,
                     .color = Colors::Brighten(chunk.color, SparkWhiteness),
                     .size = std::max(size * SparkSize, SmallestSpark),
                     .rotation = rotation,
                     .spin = Random::Range(-SparkSpin, SparkSpin),
                     .lifetime = _profile.duration * SparkLife});
    }
}

// Blends the way out of the body with the way of the hit. For a hit towards the right, a chunk at
// the far left gets -0.32 + 1.9 = 1.58, so it flies right as well. A chunk exactly in the centre
// has no way out and takes up instead.
Vector2 MonsterDeathShatterVfx::ComposeVelocity(Vector2 fromCenter) const {
    constexpr Vector2 Up{0.0f, 1.0f};
    const bool splashes = _profile.splashDir != Vector2{};
    Vector2 direction = fromCenter.NormalizedOr(Up);
    if (splashes) {
        const Vector2 splash = _profile.splashDir.Normalized();
        direction = (direction * OutwardShare + splash * SplashShare).NormalizedOr(splash);
    }
    // The jitter is shorter than the direction it is added to, so it can't reverse it: it turns it
    // by at most about 19 degrees with a splash and 30 without. Normalizing again keeps it from
    // changing the speed.
    direction += Random::InsideUnitCircle() * (splashes ? JitterWithSplash : JitterWithout);
    const Vector2 velocity = direction.NormalizedOr(Up) * Random::Range(_profile.speedMin, _profile.speedMax);
    // The lift is added after the speed was chosen, so a chunk that flies upwards can be faster
    // than speedMax.
    return velocity + Up * _profile.lift;
}

void MonsterDeathShatterVfx::EmitFlash(Vector2 center) {
    // At tier 0 this is 0.93 × 0.34 = 0.32 seconds. The lower limit matters only for profiles
    // shorter than about 0.65 seconds.
    const float duration = std::max(_profile.duration * FlashShare, ShortestFlash);
    const int count = _profile.flashCount;
    ParticleSystem& system =
        AddSystem(Node(), "KillFlash", center, duration, static_cast<size_t>(count), *s_light, FlashOrder);
    system.colorOverLife = Gradient({{0.0f, Color::White}, {0.45f, {1.0f, 0.92f, 0.55f}}, {1.0f, {1.0f, 0.78f, 0.35f}}},
                                    {{0.0f, 1.0f}, {0.4f, 0.55f}, {1.0f, 0.0f}});
    system.sizeOverLife = Curve::Eased({{0.0f, 1.2f}, {1.0f, 0.2f}});
    system.Play();

    const Vector2 splash = _profile.splashDir.Normalized();
    for (int i = 0; i < count; ++i) {
        const Vector2 spot = Random::InsideUnitCircle();
        Vector2 direction = spot.NormalizedOr({0.0f, 1.0f});
        // The hit outweighs the random part, 1.4 to 0.5, so the two can't cancel out and the flash
        // always leans the way of the blow.
        if (splash != Vector2{}) direction = (splash * 1.4f + direction * 0.5f).Normalized();
        const float speed = Random::Range(1.4f, 2.9f);
        // Starts between 0.144 and 0.828 units from the centre, depending on how far out the
        // random spot lies.
        system.Emit({.position = center + direction * ((spot.Length() * 0.38f + 0.08f) * FlashSpread),
                     .velocity = {direction.x * speed, (direction.y + 0.12f) * speed},
                     .color = FlashColor,
                     .size = Random::Range(0.22f, 0.48f),
                     .rotation = Random::Range(0.0f, 360.0f),
                     .lifetime = duration});
    }
}
