// Draws everything of the world that the camera sees, from back to front. A part of the renderer.
#pragma once

#include <vector>

#include "Engine/Graphics/WorldView.h"

class WorldPass {
public:
    struct Count {
        int drawn = 0, total = 0;
    };
    static Count Draw(Painter& painter);

private:
    friend class WorldView;
    static std::vector<WorldView*>& All();  // switched-off ones included, in no order
};
