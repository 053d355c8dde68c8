// Asks a player who knows the old lessons whether they want to see the new ones. It isn't asked again after either
// answer.
#pragma once

namespace TutorialCurriculumPromptOverlay {

void Show();  // does nothing while it is open

}  // namespace TutorialCurriculumPromptOverlay
