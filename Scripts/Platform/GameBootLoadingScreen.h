// The cover over everything while the game starts: title art, a bar that glides to its target, a status line. Stays
// across scene changes until it is hidden. Runs on real time.
#pragma once

#include <string_view>

namespace GameBootLoadingScreen {

bool IsActive();

void Show();  // with an empty bar; does nothing while it is open
// Opens the screen if it isn't open: for a few seconds, unless Show follows. An empty status keeps the line as it is.
void SetProgress(float progress01, std::string_view status = {});
void Hide();

}  // namespace GameBootLoadingScreen
