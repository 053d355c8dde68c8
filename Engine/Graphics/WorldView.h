// The base of everything seen in the world: sprites, meshes, lines, particles, world texts. Drawn from back to front
// by sorting order, then larger z first, then age; the hierarchy plays no part. The world lies under all canvases.
#pragma once

#include "Engine/Graphics/Material.h"
#include "Engine/Scene/Component.h"

class Painter;
struct Affine;

class WorldView : public Component {
public:
    // A view can be hidden without switching its component off: it only stays undrawn.
    bool IsVisible() const { return _visible; }
    void SetVisible(bool visible) { _visible = visible; }
    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order) { _sortingOrder = order; }
    const MaterialPtr& GetMaterial() const { return _material; }     // none = the alpha material
    void SetMaterial(MaterialPtr material) { _material = std::move(material); }

    virtual Bounds WorldBounds() const = 0;     // answers for inactive ones as well
    // Emits what is to be seen. `toScreen` maps the world to device pixels.
    virtual void Draw(Painter& painter, const Affine& toScreen) = 0;
    virtual Bounds DrawnBounds() const { return WorldBounds(); }    // for culling; where it is drawn this frame

private:
    MaterialPtr _material;
    int _sortingOrder = 0;
    bool _visible = true;
};
