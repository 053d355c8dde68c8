/*
 * Lays out samples of the interface's sprites, icons, fonts and colours on one canvas, in groups
 * from top to bottom. A small helper keeps a running position and hands out the next free place,
 * so the order of the calls is the order on the screen. Groups are parted by explicit breaks, and
 * a row that grows too wide breaks by itself. Nothing is updated afterwards: the picture is
 * complete once the function returns.
 */
#include "Tests/Support/InterfaceGallery.h"

#include <utility>

#include "Core/ItemType.h"
#include "Core/SkillId.h"
#include "Engine/Base/EnumNames.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/UI/Ui.h"
#include "UI/BattleHudFontProvider.h"
#include "UI/HudArt.h"
#include "UI/ItemUiIcon.h"
#include "UI/RelicTierColors.h"
#include "UI/UiArt.h"
#include "UI/UiFontSizes.h"
#include "UI/UiPalette.h"

namespace {

// Latin, phonetic signs, Chinese and full-width punctuation in one line show whether the font
// covers them all and how they sit side by side.
constexpr const char* MixedLine = "apple /ˈæp.əl/ n. 苹果；a cup of tea /ə kʌp əv tiː/ 一杯茶（£3.50）";

// Places things from left to right, row under row.
class Rows {
public:
    explicit Rows(Canvas& canvas) : _canvas(canvas) {}

    // Breaks first if the thing would pass 1900. Boxes 300 wide start at 14, 328 and so on to
    // 1584, where the sixth ends at 1884; a seventh goes below. The position counts downwards from
    // the top left corner, hence the minus for y.
    Ui::Place Next(Vector2 size) {
        if (_at.x + size.x > 1900.0f) Break();
        const Ui::Place place = Ui::Place::At({0, 1}, size, {_at.x, -_at.y}, {0, 1});
        _at.x += size.x + Gap;
        _rowHeight = std::max(_rowHeight, size.y);
        return place;
    }
    // The next row starts below the tallest thing of this one. On an empty row it adds just the
    // gap.
    void Break() {
        _at = {Gap, _at.y + _rowHeight + Gap};
        _rowHeight = 0.0f;
    }

    // An empty name leaves the label out; null isn't allowed, as the first character is read. The
    // image is returned so that callers can put more into it.
    Image& Box(const SpritePtr& sprite, Vector2 size, const char* name = "") {
        Image& image = Ui::Panel("Box", _canvas, Next(size), Color::White, sprite);
        if (*name) Ui::Label("Name", image, {}, name, {.size = 20.0f});
        return image;
    }
    void Icon(const SpritePtr& sprite, float size) { Ui::Picture("Icon", _canvas, Next({size, size}), sprite); }
    void Text(float width, const std::string& text, Ui::LabelLook look) {
        // The look is a copy, so the caller's alignment is replaced without harm.
        look.alignment = Alignment::MiddleLeft;
        Ui::Label("Text", _canvas, Next({width, look.size * 1.25f}), text, look);
    }

private:
    static constexpr float Gap = 14.0f;
    Canvas& _canvas;
    Vector2 _at{Gap, Gap};
    float _rowHeight = 0.0f;
};

void AddBar(Rows& rows, const SpritePtr& track, const SpritePtr& fill, Vector2 size, float share) {
    Image& bar = rows.Box(track, size);
    // The longer side decides which way the bar fills: 420 x 28 with 0.7 fills 70% of the width,
    // 36 x 308 with 0.8 fills 80% of the height. The inset of 3 leaves the edge of the track
    // visible.
    const bool upright = size.y > size.x;
    Ui::Panel("Fill", bar, Ui::Place(0, 0, upright ? 1 : share, upright ? share : 1).Inset(3), Color::White, fill);
}

}  // namespace

void BuildInterfaceGallery() {
    using namespace UiPalette;
    SceneNode::Create("Camera").Add<Camera>();
    Canvas& canvas = Canvas::Create("Gallery", 0);
    // Made before the rest, so that it lies behind it.
    Ui::Panel("Background", canvas, {}, SurfaceMain);
    Rows rows(canvas);
    const UiArtCatalog& art = UiArt::Current();

    // The first pair is spelled out to give the list its type; the bare braces after it are
    // converted to that.
    for (const auto& [sprite, name] : {std::pair{art.panelPrimarySliced, "panelPrimary"},
                                       {art.panelSecondarySliced, "panelSecondary"},
                                       {art.slotFrame, "slotFrame"},
                                       {HudArt::GetOutlineBox(SurfaceCard, {}, 4, 3), "OutlineBox 4, 3"},
                                       {HudArt::GetLightOutlineBox(SurfaceCard, 2, 1), "LightOutlineBox"},
                                       {HudArt::GetEmbeddedInsetBezel(Cta, 2, 1), "EmbeddedInsetBezel"}}) {
        rows.Box(sprite, {300, 130}, name);
    }
    rows.Break();
    for (const auto& [sprite, name] : {std::pair{art.buttonNeutral, "取消"},
                                       {art.buttonPrimary, "开始"},
                                       {art.buttonDanger, "退出"},
                                       {art.buttonMuted, "未解锁"},
                                       {GameButtonSprite::CreateButton(Cta), "确定"},
                                       {GameButtonSprite::CreateButton(SuccessPressed), "购买"},
                                       {GameButtonSprite::CreateButton(DangerPressed), "删除"},
                                       {GameButtonSprite::CreateBadge(CtaPressed), "新"}}) {
        rows.Box(sprite, {220, 64}, name);
    }
    rows.Break();
    AddBar(rows, art.expBarTrack, HudArt::GetBarFill(Cta), {420, 28}, 0.7f);
    AddBar(rows, art.expBarTrack, art.hpFillStrip, {420, 28}, 0.45f);
    AddBar(rows, HudArt::GetBarTrackSharp({}, false), art.mpFillStrip, {420, 28}, 0.9f);
    rows.Break();
    AddBar(rows, art.verticalBarTrack, art.hpFillStrip, {36, 308}, 0.8f);
    AddBar(rows, art.verticalBarTrack, art.mpFillStrip, {36, 308}, 0.5f);
    Image& ring = Ui::Picture("Ring", canvas, rows.Next({308, 308}), HudArt::GetJoystickRing(64));
    // A child of the ring, anchored to its middle, so it takes no place in the row.
    Ui::Picture("Knob", ring, Ui::Place::At({0.5f, 0.5f}, {100, 100}), HudArt::GetJoystickKnob(32));
    for (const float size : {20.0f, 36.0f, 64.0f}) {
        // Each icon is made for the size at which it is shown.
        const int pixels = static_cast<int>(size);
        rows.Icon(HudArt::GetDiamondIcon(pixels), size);
        rows.Icon(HudArt::GetClockIcon(pixels), size);
        rows.Icon(HudArt::GetAlertBall(pixels), size);
        rows.Icon(HudArt::GetAlertDot(pixels), size);
    }
    // Tiled, so that the hatching repeats across the box instead of being stretched.
    rows.Box(HudArt::GetCapacitySealHatch(16), {240, 48}).SetType(Image::Type::Tiled);
    rows.Break();
    for (const SkillId skill : EnumNames::Members<SkillId>()) {
        if (skill == SkillId::None) continue;
        // A skill without an icon takes no place, so no hole is left in the row.
        if (const SpritePtr icon = GameSkillIconSprite::CreateSkillIcon(skill)) rows.Icon(icon, 80);
    }
    rows.Break();

    const FontPtr font = BattleHudFontProvider::Get();
    for (const float size : {float{UiFontSizes::SmallestPx}, 20.0f, 28.0f}) {
        rows.Text(size * 36.0f, MixedLine, {.size = size, .font = font});
        // No bold line at 28: each is 28 * 36 = 1008 wide, and two don't fit side by side.
        if (size < 28.0f) rows.Text(size * 36.0f, MixedLine, {.size = size, .bold = true, .font = font});
    }
    rows.Break();
    for (int tier = 1; tier <= 8; ++tier) {
        rows.Text(150, RelicTierColors::FormatNameRichText(RelicTierColors::GetTierName(tier), tier), {.size = 26});
    }
    rows.Text(260, "Latin only", {.size = 28, .font = BattleHudFontProvider::GetLatin()});
    // Fits to the pixel: eight names of 150 and the 260 before it, with their gaps, put it at
    // 1600, and it ends at 1900. Anything wider would slip into the next row.
    rows.Text(300, "1280 MISS", {.size = 40, .font = BattleHudFontProvider::GetForDamageNumbers()});
    rows.Break();
    for (const ItemType item : EnumNames::Members<ItemType>()) {
        // The box starts without a sprite; Apply gives it the item's look.
        ItemUiIcon::Apply(&rows.Box(nullptr, {80.0f, 80.0f}), item);
    }
}
