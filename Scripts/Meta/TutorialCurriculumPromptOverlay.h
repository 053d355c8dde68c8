// Asks a player who knows the old lessons whether they want to see the new ones. Either answer counts for good.
#pragma once

namespace TutorialCurriculumPromptOverlay {

void Show();  // once at a time

}  // namespace TutorialCurriculumPromptOverlay
