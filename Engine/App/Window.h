// The window with its graphics context. Turns what the system reports about it into input, screen size, focus and
// pauses. Used by the application's loop alone.
#pragma once

#include <string>

namespace Window {

// Starts SDL's video system. False when there is no display that a player could see; then there is nothing to close.
bool OpenDisplay();

// As large as the screen was set to, or as suits the player's display. A headless one needs none: a software renderer is
// enough.
bool Open(const std::string& title, bool headless);
void Close();

void ReadEvents();     // all that happened since the last call
void WaitForEvents();  // sleeps until something happens, for a fifth of a second at most
void Present();        // shows the picture, in step with the display
void Rest();           // instead of Present, when the picture hasn't changed: waits for the length of a frame

bool IsHidden();      // minimised or in the background: nobody sees or plays the game
bool WantsToClose();  // the close button was pressed

// Where a window for this size opens, frame included, on a display of which panels leave so much usable: twice as large
// on a very large one, and maximized where it doesn't fit.
struct Place {
    int x = 0, y = 0, width = 0, height = 0;
    bool isMaximized = false;
};
Place PlaceIn(const Place& display, const Place& usable, int width, int height);

}  // namespace Window
