/*
 * Maps the brightness percentage onto a factor for colours along a straight line.
 */
#include "Core/VisualSettings.h"

#include "Core/PercentSetting.h"

namespace {

constexpr int Darkest = 10, Brightest = 100;
constexpr PercentSetting Brightness{"visual_brightness_percent", Darkest, Brightest, 40};

}  // namespace

int VisualSettings::BrightnessPercent() { return Brightness.Get(); }
void VisualSettings::SetBrightnessPercent(int percent) { Brightness.Set(percent); }

float VisualSettings::BrightnessMultiplier() {
    // Both sides are cast so that the division keeps its fraction: 40 percent gives 30 / 90, and
    // so a multiplier of 0.8.
    const float share = static_cast<float>(BrightnessPercent() - Darkest) / static_cast<float>(Brightest - Darkest);
    return 0.3f + 1.5f * share;
}
