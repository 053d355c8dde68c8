// Lets something happen to each target only so often. Real time.
#pragma once

#include <unordered_map>

#include "Engine/Scene/SceneNode.h"

class TargetThrottle {
public:
    bool Pass(const SceneNode& target, double interval) {
        const double now = Clock::RealNow();
        const auto [last, isFirst] = _lastAt.try_emplace(target.Id(), now);
        if (!isFirst && now - last->second < interval) return false;
        last->second = now;
        return true;
    }

private:
    std::unordered_map<uint32_t, double> _lastAt;
};
