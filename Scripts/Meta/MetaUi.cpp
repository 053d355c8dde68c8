/*
 * Builds the pieces that the menu's screens share: a titled panel, a scrolling list and the row of
 * one item. A caller makes the panel first, places a list within it and fills the content that
 * CreateMetaScroll gives. Nothing is kept here between calls; the nodes belong to the parents that
 * were passed in.
 */
#include "Meta/MetaUi.h"

#include "Core/ItemMeta.h"
#include "UI/ItemUiIcon.h"
#include "UI/Kit.h"
#include "UI/UiArt.h"

Image& MetaUi::CreateFloatingMetaPanel(std::string name, Ui::Parent contentRoot, const std::string& title) {
    const UiArtCatalog& art = UiArt::Current();
    Image& panel = Ui::Panel(std::move(name), contentRoot, {0.03f, 0.08f, 0.72f, 0.94f},
                             UiPalette::SurfaceMain.WithAlpha(0.98f), art.panelPrimarySliced);
    Ui::Panel("InnerFill", panel, Ui::Place().Inset(8.0f), UiPalette::SurfaceDeep.WithAlpha(0.97f), art.panelDarkFlat);
    Ui::Label("Title", panel, {0.05f, 0.86f, 0.95f, 0.98f}, title,
              {.size = 34.0f, .color = UiPalette::TextPrimary, .alignment = Alignment::MiddleLeft, .bold = true});
    // Lies in the gap between BelowTitle's top at 0.82 and the title's bottom at 0.86; shares
    // count from the bottom up.
    Ui::Panel("HeaderSeparator", panel, {0.03f, 0.835f, 0.97f, 0.839f}, UiPalette::P11.WithAlpha(0.5f))
        .SetHitTarget(false);
    return panel;
}

UiRect& MetaUi::CreateMetaScroll(Ui::Parent parent, const Ui::Place& place) {
    return *Kit::List(Ui::Create("Scroll", parent, place),
                      {.padding = {10.0f, 10.0f, 4.0f, 4.0f}, .spacing = ListSpacing})
                .Content();
}

void MetaUi::ShowItem(Ui::Parent row, ItemType type, float textsEnd) {
    // Both anchors sit on the row's left edge, so the insets alone make the width: from 10 to 16
    // units, a strip of 6.
    Ui::Panel("Accent", row, Ui::Place(0.0f, 0.08f, 0.0f, 0.92f).Inset(10.0f, 0.0f, -16.0f, 0.0f),
              ItemMeta::GetColor(type))
        .SetHitTarget(false);
    // Starts without a sprite; ItemUiIcon::Apply fills it in.
    Image& icon =
        Ui::Picture("Icon", row, Ui::Place::At({0.0f, 0.5f}, {64.0f, 64.0f}, {24.0f, 0.0f}, {0.0f, 0.5f}), nullptr);
    ItemUiIcon::Apply(&icon, type);
    Ui::Label("Name", row, {0.12f, 0.54f, textsEnd, 0.92f}, ItemMeta::GetName(type),
              {.size = 26.0f, .color = UiPalette::TextPrimary, .alignment = Alignment::MiddleLeft, .bold = true});
    Ui::Label("Desc", row, {0.12f, 0.08f, textsEnd, 0.54f}, ItemMeta::GetDesc(type),
              {.size = 19.0f, .color = UiPalette::TextSecondary, .alignment = Alignment::TopLeft, .smallest = 14.0f});
}
