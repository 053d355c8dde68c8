// The mark that the player has left on the ground, if there is one: the next cast of Mark Return leads back to it.
#pragma once

#include <optional>

#include "Engine/Scene/SceneNode.h"

class ReturnMark;

class MarkReturnState : public Component {
public:
    bool HasMark() const { return _place.has_value(); }
    Vector2 Place() const { return _place.value_or(Vector2{}); }
    void SetMark(Vector2 place);
    void ClearMark();

private:
    std::optional<Vector2> _place;
    Ref<ReturnMark> _mark;
};
