// The root of an interface's elements. Root canvases cover the window and scale with it, wherever their node hangs; a
// canvas below another one only gives its elements a sorting order of their own. Canvases with higher orders lie on top
// and are hit first; among equal orders, the newest.
#pragma once

#include <string>
#include <vector>

#include "Engine/UI/UiRect.h"

class Painter;

class Canvas : public Component {
public:
    // The node's rectangle has the window's size in canvas units when this returns.
    static Canvas& Create(std::string name, int sortingOrder, float matchHeight = 0.5f);

    int SortingOrder() const { return _sortingOrder; }
    void SetSortingOrder(int order) { _sortingOrder = order; }
    // Which side the scale follows: 0 = width, 1 = height, 0.5 = both alike.
    void SetMatch(float matchHeight);
    float ScaleFactor() const;  // device pixels per canvas unit
    Vector2 Size() const;       // of the whole screen, canvas units

    void SetVisible(bool visible) { _visible = visible; }  // hidden: not drawn and not hit, but its components run on
    bool IsVisible() const { return _visible; }
    // Nested canvases hit nothing until this is set; root canvases do from the start.
    void SetTakesHits(bool takes) { _takesHits = takes; }
    bool TakesHits() const { return _takesHits; }

    bool IsRoot() const { return _isRoot; }
    Canvas& RootCanvas() const;

    // Lays everything out now; costs nothing when nothing changed.
    static void UpdateAll();

    // Draws all canvases from back to front; by the renderer, once the world is drawn and the layout step is done.
    static void DrawAll(Painter& painter);

    // --- For the interface's own classes ---
    static std::vector<Canvas*> InOrder();  // those that are switched on, from back to front
    static void FollowScreen();             // a changed window size
    void Fit();  // after a move in the tree: covers the window as a root, or its parent's place

    void OnCreate() override;
    void OnDestroy() override;

private:
    Canvas* Above() const;  // the one that it is nested in

    Vector2 _fittedTo;  // the screen's size that its rectangle was made for
    int _sortingOrder = 0;
    float _matchHeight = 0.5f;
    bool _isRoot = false;
    bool _visible = true;
    bool _takesHits = false;
};
