// The button "关闭新手引导", there as long as a part of the teaching is still due after the story, in the menu and in a run.
// It knows no lesson: each listens to Skipped and ends itself.
#pragma once

#include "Engine/Base/Event.h"

class UiRect;

namespace TutorialSkipChrome {

// The player wants no lessons: everything counts as taught, and every lesson and lock ends at once.
inline Event<> Skipped;

void Sync();         // shows or hides the button; called by every screen that may have lessons
void ApplyLayout();  // the battle has it at another place than the menu
bool ShouldShow();
bool IsVisible();
UiRect* Button();  // none while it is hidden
void Hide();

void Prompt();    // asks whether the player means it
bool IsAsking();  // the question is open, over everything else: keys mustn't act on what lies behind it
void ApplySkip();

}  // namespace TutorialSkipChrome
