// The battle's brightness, a setting of this device. A change applies to what is created after it.
#pragma once

namespace VisualSettings {

int BrightnessPercent();  // 10..100
void SetBrightnessPercent(int percent);
float BrightnessMultiplier();  // 0.3..1.8, to multiply colours with

}  // namespace VisualSettings
