#include "Battle/Feedback/FloatingLabel.h"

void FloatingLabel::Create(const SceneNode*, const std::string&, const Look&) {}
