// Draws the frame: the world by sorting order, then what lies over it. Also reads the picture back for screenshots.
#pragma once

#include <functional>
#include <string>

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
    static void DrawFrame();      // everything, into the window's buffer or the picture in memory
    static TexturePtr Capture();  // the picture drawn last, before the window shows it; none without a context
    static bool SavePng(const Texture& picture, const std::string& path);

    struct Stats {
        int batches = 0, triangles = 0;
        int viewsDrawn = 0, viewsTotal = 0;     // in the world
    };
    static const Stats& LastFrame();

private:
    static void Submit(Painter& painter);
};
