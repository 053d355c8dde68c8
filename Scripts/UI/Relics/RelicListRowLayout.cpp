/*
 * Holds the measures of relic rows for four lists and the look their texts share. Boxes are
 * fractions of the row: info above stats, buttons to the right of both. Backpack and Shop move the
 * texts aside by a fixed width for the picture, while Cabinet and Preview begin them at 2% of the
 * row.
 */
#include "UI/Relics/RelicListRowLayout.h"

namespace {

constexpr float SmallestFont = 14.0f;

// Beside the relic's picture, which lies at the left end.
Ui::Place BesideIcon(float bottom, float right, float top, float iconWidth, float gap = 0.0f) {
    // The picture's width is in canvas units, not a fraction, so the texts begin at the same
    // distance however wide the row is. The gap is taken off at the right, before the buttons.
    return Ui::Place(0.0f, bottom, right, top).Inset(iconWidth, 0.0f, gap, 0.0f);
}

}  // namespace

// Info and stats meet at 0.38. Of 195 units info gets about 74 and stats about 66; the top 24%
// stays free of both.
const RelicListRowLayout RelicListRowLayout::Backpack{.height = 195.0f,
                                                      .info = BesideIcon(0.38f, 0.78f, 0.76f, 124.0f),
                                                      .stats = BesideIcon(0.04f, 0.78f, 0.38f, 124.0f),
                                                      .buttons = {0.8f, 0.28f, 0.985f, 0.72f},
                                                      .infoFont = 21.0f,
                                                      .statFont = 20.0f,
                                                      .buttonFont = 25.0f};
const RelicListRowLayout RelicListRowLayout::Shop{.height = 168.0f,
                                                  .info = BesideIcon(0.46f, 0.8f, 0.96f, 112.0f, 8.0f),
                                                  .stats = BesideIcon(0.08f, 0.8f, 0.44f, 112.0f, 8.0f),
                                                  .buttons = {0.82f, 0.12f, 0.98f, 0.68f},
                                                  .infoFont = 24.0f,
                                                  .statFont = 20.0f,
                                                  .buttonFont = 24.0f};
const RelicListRowLayout RelicListRowLayout::Cabinet{.height = 168.0f,
                                                     .info = {0.02f, 0.51f, 0.78f, 0.89f},
                                                     .stats = {0.02f, 0.08f, 0.78f, 0.49f},
                                                     .buttons = {0.8f, 0.22f, 0.98f, 0.78f},
                                                     .infoFont = 20.0f,
                                                     .statFont = 18.0f,
                                                     .buttonFont = 20.0f};
// The texts end at 0.66 to make room for buttons over 28% of the width, against 18% in Cabinet.
const RelicListRowLayout RelicListRowLayout::Preview{.height = 195.0f,
                                                     .info = {0.02f, 0.48f, 0.66f, 0.96f},
                                                     .stats = {0.02f, 0.04f, 0.66f, 0.46f},
                                                     .buttons = {0.7f, 0.22f, 0.98f, 0.78f},
                                                     .infoFont = 24.0f,
                                                     .statFont = 20.0f,
                                                     .buttonFont = 26.0f};

// A text shrinks from `size` down to SmallestFont at most; what still doesn't fit ends in an
// ellipsis.
Ui::LabelLook RelicListRowLayout::TextLook(float size, Color color) {
    return {.size = size,
            .color = color,
            .alignment = Alignment::TopLeft,
            .smallest = SmallestFont,
            .overflow = Overflow::Ellipsis};
}
