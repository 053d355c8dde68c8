// Everything that a player operates.
#pragma once

#include "Engine/UI/Button.h"
#include "Engine/UI/ScrollView.h"
#include "Engine/UI/Slider.h"
#include "Engine/UI/TextField.h"
