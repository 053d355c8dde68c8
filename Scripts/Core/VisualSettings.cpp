#include "Core/VisualSettings.h"

#include <optional>

#include "Engine/Base/Math.h"
#include "Engine/Base/Preferences.h"

namespace {

constexpr const char* BrightnessPercentKey = "visual_brightness_percent";
constexpr int DefaultBrightnessPercent = 40;
constexpr int Darkest = 10, Brightest = 100;

std::optional<int>& Known() {
    static std::optional<int> s_percent;
    return s_percent;
}

}  // namespace

int VisualSettings::BrightnessPercent() {
    if (!Known()) {
        Known() = Math::Clamp(Preferences::GetInt(BrightnessPercentKey, DefaultBrightnessPercent), Darkest, Brightest);
    }
    return *Known();
}

void VisualSettings::SetBrightnessPercent(int percent) {
    Known() = Math::Clamp(percent, Darkest, Brightest);
    Preferences::SetInt(BrightnessPercentKey, *Known());
    Preferences::Save();
}

float VisualSettings::BrightnessMultiplier() {
    return 0.3f + 1.5f * Math::Clamp01(static_cast<float>(BrightnessPercent() - Darkest) / 90.0f);
}

void VisualSettings::Reset() { Known().reset(); }
