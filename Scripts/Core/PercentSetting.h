// A setting in whole percent, kept in this device's preferences.
#pragma once

#include "Engine/Base/Math.h"
#include "Engine/Base/Preferences.h"

struct PercentSetting {
    const char* Key;
    int Lowest, Highest, UnlessChosen;

    int Get() const { return Math::Clamp(Preferences::GetInt(Key, UnlessChosen), Lowest, Highest); }
    void Set(int percent) const {
        Preferences::SetInt(Key, Math::Clamp(percent, Lowest, Highest));
        Preferences::Save();
    }
};
