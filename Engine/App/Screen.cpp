/*
 * Remembers the picture's size and raises a side below 1 to 1, so dividing by it works.
 */
#include "Engine/App/Screen.h"

#include <algorithm>

namespace {

int s_width = 1280, s_height = 720;

}  // namespace

namespace Screen {

int Width() { return s_width; }
int Height() { return s_height; }
void SetSize(int width, int height) {
    s_width = std::max(width, 1);
    s_height = std::max(height, 1);
}

}  // namespace Screen
