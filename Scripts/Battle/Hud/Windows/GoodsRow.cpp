/*
 * Builds list rows and fills their pictures and texts. Nothing is kept here between calls: the
 * caller holds on to the row, icon or text and passes it in again at each change. Create leaves
 * the row a plain white panel until ShowSelected gives it a sprite, and AddIcon leaves the picture
 * invisible until ShowRelic or the caller fills it.
 */
#include "Battle/Hud/Windows/GoodsRow.h"

#include "UI/HudArt.h"
#include "UI/ItemWorldSpriteArt.h"
#include "UI/Kit.h"
#include "UI/RelicTierColors.h"
#include "UI/Relics/RelicStatFormatter.h"
#include "UI/Relics/RelicWeaponTypeChip.h"
#include "UI/UiAudio.h"
#include "Word/RelicWordLookup.h"

namespace {

constexpr float RowAlpha = 0.96f;
constexpr int EdgeWidth = 1, SelectedEdgeWidth = 2;

}  // namespace

Image& GoodsRow::Create(std::string name, Ui::Parent list, float height, std::function<void()> onTap) {
    Image& row = Ui::Panel(std::move(name), list, {}, Color::White);
    Ui::Height(row, height);
    UiAudio::Bind(Ui::MakeButton(row, std::move(onTap)), UiAudio::Kind::Select);
    return row;
}

void GoodsRow::ShowSelected(Image& row, bool isSelected, const Edge& edge) {
    // Both states set the whole sprite, so a row can be switched back and forth without a reset in
    // between.
    row.SetSprite(isSelected
                      ? HudArt::GetOutlineBox(UiPalette::SurfaceMain, edge.selected, 2, SelectedEdgeWidth)
                      : HudArt::GetOutlineBox(UiPalette::SurfaceDeep.WithAlpha(RowAlpha), edge.color, 2, EdgeWidth));
    row.SetType(Image::Type::Sliced);
}

Image& GoodsRow::AddIcon(Image& row, float size) {
    const Vector2 left{0.0f, 0.5f};
    Image& frame = Kit::LightBox("Icon", row, Ui::Place::At(left, {size, size}, {IconGap, 0.0f}, left), UiPalette::P07);
    return Ui::Picture("Ico", frame, {0.08f, 0.08f, 0.92f, 0.92f}, nullptr, Color::Clear);
}

void GoodsRow::ShowRelic(Image& icon, int tier) {
    const SpritePtr picture = RelicWorldSpriteArt::GetDropSprite(tier);
    icon.SetSprite(picture);
    // The colour is set in both cases: white shows the picture untinted and replaces the clear
    // colour from AddIcon, and without a picture the tier's colour fills the square.
    icon.SetColor(picture ? Color::White : RelicTierColors::GetColor(tier));
}

void GoodsRow::ShowRelicStats(UiText& stats, const WordEntry* word, std::string_view english, int tier,
                              std::string_view before) {
    const RelicStats given = WordRelicCalculator::Calculate(english, RelicWordLookup::PosOf(word), tier);
    stats.SetText(std::string(before) + RelicStatFormatter::BuildUnbroken(given));
    RelicWeaponTypeChip::BindBeside(&stats.Rect(), english);
}
