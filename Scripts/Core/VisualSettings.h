// How bright the player wants the battle to be, on this device. What is already on screen keeps its brightness.
#pragma once

namespace VisualSettings {

int BrightnessPercent();  // 10..100
void SetBrightnessPercent(int percent);
float BrightnessMultiplier();  // 0.3..1.8: a tint that may exceed 1

}  // namespace VisualSettings
