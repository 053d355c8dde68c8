// Draws the frame: the world by sorting order, then what lies over it. Also reads the picture back for screenshots.
#pragma once

#include <functional>

#include "Engine/Graphics/Painter.h"
#include "Engine/Graphics/Texture.h"

class Renderer {
public:
    // Needs a current GL ES 3 context; false with a logged reason. Without a window the picture is drawn into memory.
    static bool Start(bool intoMemory);
    static void Stop();
    static bool IsRunning();

    // What is drawn over the world, set once: canvases, then debug labels.
    static void SetInterface(std::function<void(Painter&)> draw);
    static void PrepareForScene();  // opens spare texture pages in the scene's first frames, for it takes long
    static void DrawFrame();
    // Whether the last frame differs from the one before. Most of the time a menu doesn't: what the window shows can
    // stay, unless the window has lost it.
    static bool IsPictureNew();
    static void ForgetPicture();
    // Without a window a frame is only drawn when Capture asks for it. Finish draws it at once, for benchmarks.
    static void Finish();
    static TexturePtr Capture();  // the last frame, before the window shows it; none without a context

    struct Stats {
        int batches = 0, triangles = 0;
        int viewsDrawn = 0, viewsTotal = 0;   // in the world
        int sharedPages = 0, sparePages = 0;  // of small textures; opened ahead
    };
    static const Stats& LastFrame();

private:
    static Painter& Frame();  // all triangles of the last frame
};
