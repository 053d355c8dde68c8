// The base of everything seen in the world: sprites, meshes, lines, particles, world texts. Drawn from back to front
// by sorting order, then larger z first, then age; the hierarchy plays no part. The world lies under all canvases.
#pragma once

#include "Engine/Graphics/Material.h"
#include "Engine/Scene/Component.h"

class Painter;
struct Affine;

class WorldView : public Component {
public:
    WorldView();
    ~WorldView() override;

    // A view can be hidden without switching its component off: it only stays undrawn.
    bool IsVisible() const { return _visible; }
    void SetVisible(bool visible) { _visible = visible; }
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order) { _sortingOrder = order; }
    const MaterialPtr& GetMaterial() const { return _material; }  // none = the alpha material
    void SetMaterial(MaterialPtr material) { _material = std::move(material); }

    virtual Bounds WorldBounds() const = 0;  // answers for inactive ones as well
    // Emits what is to be seen. `toScreen` maps the world to device pixels.
    virtual void Draw(Painter& painter, const Affine& toScreen) = 0;
    virtual Bounds DrawnBounds() const { return WorldBounds(); }  // for culling; where it is drawn this frame

protected:
    // For views that have nothing to show: no camera sees it.
    static constexpr Bounds NothingDrawn{{1e30f, 1e30f}, {-1e30f, -1e30f}};

    // What the material makes of a picture and a tint. A view with a picture of its own shows that one.
    struct Look {
        const Texture* texture;
        Color color;
        float additive;
    };
    Look LookOf(const Texture* picture, Color tint) const;
    // Emits a box of the space that `pose` maps to the screen, showing what lies between two texture coordinates.
    static void DrawBox(Painter& painter, const Affine& pose, const Bounds& box, Vector2 uvMin, Vector2 uvMax,
                        const Look& look);

private:
    friend class WorldPass;

    MaterialPtr _material;
    int _sortingOrder = 0;
    uint32_t _slot;  // among all views
    bool _visible = true;
};
