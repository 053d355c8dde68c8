// A whole percentage that the player has chosen on this device. The preferences are asked once and told every change.
#pragma once

#include <optional>

#include "Engine/Base/Math.h"
#include "Engine/Base/Preferences.h"

class PercentSetting {
public:
    PercentSetting(const char* key, int lowest, int highest, int unlessChosen)
        : _key(key), _lowest(lowest), _highest(highest), _unlessChosen(unlessChosen) {}

    int Get() {
        if (!_percent) _percent = Math::Clamp(Preferences::GetInt(_key, _unlessChosen), _lowest, _highest);
        return *_percent;
    }
    void Set(int percent) {
        _percent = Math::Clamp(percent, _lowest, _highest);
        Preferences::SetInt(_key, *_percent);
        Preferences::Save();
    }
    void Reset() { _percent.reset(); }  // for tests: ask the preferences again

private:
    const char* _key;
    int _lowest, _highest, _unlessChosen;
    std::optional<int> _percent;
};
