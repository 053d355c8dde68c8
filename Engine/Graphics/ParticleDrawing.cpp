// How particles and their ribbons look.
#include <algorithm>

#include "Engine/Graphics/Painter.h"
#include "Engine/Graphics/ParticleSystem.h"
#include "Engine/Graphics/Pictures.h"
#include "Engine/Graphics/Stroke.h"
#include "Engine/Scene/SceneNode.h"

namespace {

constexpr float FlatHeight = 0.3f;        // of a ring that lies on the ground
constexpr float LifeOfNewcomer = 0.001f;  // a particle that is given less life than this begins a new ribbon
// Four corners each make 64000 vertices, below the 65536 that uint16_t can number.
constexpr size_t QuadsAtOnce = 16000;     // what 16-bit indices reach
// Pixels. Smaller squares are drawn as one triangle, which covers twice their area; larger ones as two.
constexpr float LargestSpeck = 24.0f;

}  // namespace

// The box is gathered in the particles' own space and then brought through the pose. Without
// particles it shrinks to the node's place, whatever the pose.
Bounds ParticleSystem::Around(const Affine& pose) const {
    if (_particles.empty()) return {Node().DrawnWorld().offset, Node().DrawnWorld().offset};

    float largestFactor = 1.0f;
    if (sizeOverLife) {
        largestFactor = 0.0f;
        // The highest key counts, not the particles' present ages: keys of 0.5 and 2 give a factor
        // of 2.4 in the end.
        for (const Curve::Key& key : sizeOverLife->keys) largestFactor = std::max(largestFactor, key.value);
        largestFactor *= 1.2f;  // steep tangents reach beyond the keys
    }
    Bounds places{_particles[0].position, _particles[0].position};
    float reach = 0.0f;
    for (const Particle& particle : _particles) {
        places = places.Including(particle.position);
        const float side = particle.size * largestFactor;
        const bool isLong = facing == Facing::Velocity;
        reach = std::max(reach, isLong ? side * lengthScale + VelocityOf(particle).Length() * speedScale : side);
    }
    // A ribbon's points stay where the particle has been, so they can lie outside the box around
    // the particles.
    if (ribbons) {
        for (const Trail& trail : _trails) {
            for (const Trail::Point& point : trail.points) places = places.Including(point.position);
        }
    }
    // A turned square reaches out by half its diagonal.
    return pose.BoxAround(places.GrownBy(Vector2{reach, reach} * 0.71f));
}

Bounds ParticleSystem::WorldBounds() const { return Around(Pose()); }
// DrawTrails stops at the shorter of both lists, so without particles there are no ribbons to see
// either.
Bounds ParticleSystem::DrawnBounds() const { return _particles.empty() ? NothingDrawn : Around(Pose()); }

void ParticleSystem::Draw(Painter& painter, const Affine& toScreen) {
    static std::vector<Vertex> s_vertices;
    static std::vector<uint16_t> s_indices;
    if (ribbons) DrawTrails(painter, toScreen);

    const Affine pose = toScreen * Pose();
    const Texture* picture = GetMaterial() ? nullptr : Pictures::SoftDot(64)->GetTexture().get();
    const Look look = LookOf(picture, Color::White);
    const float pixelsPerUnit = pose.yAxis.Length();
    // Specks have no texture and are squares, which velocity would stretch. A single particle
    // above the limit sends all of them through the quads below. Compared is the size before
    // sizeOverLife.
    const bool areSpecks =
        !look.texture && facing != Facing::Velocity && std::ranges::all_of(_particles, [=](const Particle& particle) {
            return particle.size * pixelsPerUnit <= LargestSpeck;
        });
    s_vertices.clear();
    s_indices.clear();
    for (const Particle& particle : _particles) {
        const float age = particle.Age();
        const float side = particle.size * (sizeOverLife ? sizeOverLife->At(age) : 1.0f);
        Color tint = particle.color * look.color;
        if (colorOverLife) tint = tint * colorOverLife->At(age);
        if (side <= 0.0f || tint.a <= 0.0f) continue;

        // Half the picture's width and height as directions.
        Vector2 across{side * 0.5f, 0.0f}, up{0.0f, side * 0.5f};
        if (facing == Facing::Velocity) {
            const Vector2 speedNow = VelocityOf(particle), along = speedNow.Normalized();
            // Length is the scaled side plus a part that grows with speed: side 1, lengthScale 2,
            // speed 10 and speedScale 0.1 give 3, so 1.5 to either side of the centre.
            across = along * ((side * lengthScale + speedNow.Length() * speedScale) * 0.5f);
            up = along.Perpendicular() * (side * 0.5f);
        } else if (particle.rotation != 0.0f) {
            across = Math::Rotate(across, particle.rotation);
            up = across.Perpendicular();
        }
        // Squashed after the turn, so a spinning picture turns within the ground plane and its
        // outline keeps lying flat. A side of 2 becomes 0.6 tall.
        if (facing == Facing::Flat) across.y *= FlatHeight, up.y *= FlatHeight;

        const Vector2 center = pose.Apply(particle.position);
        across = pose.ApplyDirection(across);
        up = pose.ApplyDirection(up);
        const auto corner = [&](Vector2 position, Vector2 uv) {
            return Vertex{.position = position, .uv = uv, .color = tint, .additive = look.additive};
        };
        if (areSpecks) {
            // across and up are half sides, so four of them are the double side that Specks
            // expects: a side of 10 pixels has halves of 5 and ends 20 away. Specks sets the
            // texture coordinates itself.
            const Vector2 first = center - across - up;
            for (const Vector2 end : {first, first + across * 4.0f, first + up * 4.0f})
                s_vertices.push_back(corner(end, {}));
            continue;
        }
        AppendQuad({corner(center - across - up, {0.0f, 0.0f}), corner(center + across - up, {1.0f, 0.0f}),
                    corner(center + across + up, {1.0f, 1.0f}), corner(center - across + up, {0.0f, 1.0f})},
                   s_vertices, s_indices);

        // A full buffer is drawn at once and begun anew. Indices count from the start of the
        // vertices passed along with them, so both buffers must be emptied together.
        if (s_vertices.size() < QuadsAtOnce * 4) continue;
        painter.Triangles(s_vertices, s_indices, look.texture);
        s_vertices.clear();
        s_indices.clear();
    }
    if (areSpecks) return painter.Specks(s_vertices);
    painter.Triangles(s_vertices, s_indices, look.texture);
}

// --- Ribbons ---

void ParticleSystem::AdvanceTrails(float delta) {
    // Trail i belongs to particle i; particles added since the last call get an empty trail here.
    _trails.resize(_particles.size());
    for (size_t i = 0; i < _particles.size(); ++i) {
        const Particle& particle = _particles[i];
        Trail& trail = _trails[i];
        // Life only runs down, so more of it than last time (0.4 before, 1.0 now) means that
        // another particle has taken this place. Without clearing, the ribbon would stretch from
        // the old one to the new.
        if (particle.life > trail.life || particle.life <= LifeOfNewcomer) trail.points.clear();
        trail.life = particle.life;

        // A share of the particle's own lifetime: 0.5 of 2 seconds keeps points for 1 second.
        const float longest = ribbons->lifetime * particle.lifetime;
        for (Trail::Point& point : trail.points) point.age += delta;
        std::erase_if(trail.points, [&](const Trail::Point& point) { return point.age > longest; });
        // Points are left behind by distance, not per frame, so a slow particle doesn't pile them
        // up. An empty trail gets its first point at once.
        if (trail.points.empty() || Distance(trail.points.back().position, particle.position) >= ribbons->minDistance) {
            trail.points.push_back({particle.position, 0.0f});
        }
    }
}

void ParticleSystem::DrawTrails(Painter& painter, const Affine& toScreen) const {
    static std::vector<StrokePoint> s_points;
    static Stroke s_stroke;
    s_stroke.Clear();

    const Affine pose = toScreen * Pose();
    const float pixelsPerUnit = pose.yAxis.Length();
    const Look look = LookOf(nullptr, Color::White);
    // The lists can differ in length when particles were added after the last AdvanceTrails.
    for (size_t i = 0; i < std::min(_trails.size(), _particles.size()); ++i) {
        const Particle& particle = _particles[i];
        const auto& trail = _trails[i].points;
        if (trail.empty()) continue;

        // From the particle backwards: the gradient and the widths begin there.
        s_points.clear();
        s_points.push_back({.position = pose.Apply(particle.position), .color = {}});
        for (size_t k = trail.size(); k-- > 0;) {
            s_points.push_back({.position = pose.Apply(trail[k].position), .color = {}});
        }
        const float size = particle.size * (sizeOverLife ? sizeOverLife->At(particle.Age()) : 1.0f);
        for (size_t k = 0; k < s_points.size(); ++k) {
            // Shares go by the point's number, not by distance: with five points the second is at
            // 0.25. A trail that isn't empty gives at least two points, so nothing is divided by
            // zero.
            const float along = static_cast<float>(k) / static_cast<float>(s_points.size() - 1);
            s_points[k].width = size * ribbons->width.At(along) * pixelsPerUnit;
            s_points[k].color = ribbons->color.At(along) * particle.color * look.color;
        }
        s_stroke.Add(s_points, {.softSides = !look.texture});
    }
    for (Vertex& vertex : s_stroke.vertices) vertex.additive = look.additive;
    painter.Triangles(s_stroke.vertices, s_stroke.indices, look.texture);
}
