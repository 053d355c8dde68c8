// The relics that the player carries without wearing them, few letters first. They last as long as the battle.
#pragma once

#include <optional>
#include <vector>

#include "Core/RunRecords.h"
#include "Engine/Base/Event.h"
#include "Engine/Scene/Component.h"

class RelicBag : public Component {
public:
    Event<> OnChanged;
    Event<const RunRelicItem&> OnRelicPickedUp;  // found or bought; not those that were taken off

    const std::vector<RunRelicItem>& Relics() const { return _relics; }
    const RunRelicItem* At(int index) const;
    void PickUp(RunRelicItem relic);

    // These two don't raise OnChanged. After moving relics, call TellIfChanged once.
    void Put(RunRelicItem relic);
    std::optional<RunRelicItem> Take(int index);
    void TellIfChanged();

private:
    std::vector<RunRelicItem> _relics;
    bool _changed = false;  // since OnChanged was last raised
};
