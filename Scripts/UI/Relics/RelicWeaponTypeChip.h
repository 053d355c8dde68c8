// The coloured badge that names a word's weapon type, at the head of its stats line.
#pragma once

#include <string>
#include <string_view>

#include "Engine/UI/UiRect.h"

class Image;
class UiText;

class RelicWeaponTypeChip : public Component {
public:
    static constexpr const char* ObjectName = "WeaponTypeChip";

    // Finds or makes the badge beside a stats text and moves the text aside for it. Hidden for "?" and no word.
    static void BindBeside(UiRect* stats, std::string_view english);

    static std::string LabelOf(std::string_view english);
    static float WidthOfLabel(std::string_view label);
    static Color FillOf(std::string_view english);

private:
    void Apply(std::string_view english);

    Ref<UiRect> _stats;
    Ref<Image> _fill;
    Ref<UiText> _label;
    float _statsLeftPad = 0.0f;  // the text's own inset, without the badge
};
