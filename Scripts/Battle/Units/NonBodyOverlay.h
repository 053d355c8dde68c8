// Marks a node that hangs on a unit without being part of its body, and all below it: bars, signs over the head, shields,
// what a status looks like. They aren't dyed with the body, don't flash or burst with it and don't lift its labels.
// UnitEffect is one, and so are the bars; UnitBody::CreateOverlay makes a node with the bare mark.
#pragma once

#include "Engine/Scene/Component.h"

class NonBodyOverlay : public Component {};
