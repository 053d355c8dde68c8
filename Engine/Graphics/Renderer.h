// Owns the graphics context and draws the frame: the world by sorting order, then the canvases. Also reads the
// picture back for screenshots.
#pragma once

#include <string>

#include "Engine/Graphics/Painter.h"
#include "Engine/Graphics/Texture.h"

class Renderer {
public:
    static bool Start();          // needs a current GL ES 3 context; false with a logged reason
    static void Stop();
    static bool IsRunning();

    static void DrawFrame();      // everything, into the window's buffer
    static TexturePtr Capture();  // the picture drawn last
    static bool SavePng(const Texture& picture, const std::string& path);

    struct Stats { int batches = 0, triangles = 0, viewsDrawn = 0, viewsTotal = 0; };
    static const Stats& LastFrame();
};
