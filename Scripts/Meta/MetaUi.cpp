#include "Meta/MetaUi.h"

#include "UI/UiArt.h"
#include "UI/UiPalette.h"

namespace {

constexpr float ScrollSensitivity = 28.0f;
constexpr float ScrollBarWidth = 18.0f;

}  // namespace

Image& MetaUi::CreateFloatingMetaPanel(std::string name, Ui::Parent contentRoot, const std::string& title) {
    const UiArtCatalog& art = UiArt::Current();
    Image& panel = Ui::Panel(std::move(name), contentRoot, {0.03f, 0.08f, 0.72f, 0.94f},
                             UiPalette::SurfaceMain.WithAlpha(0.98f), art.panelPrimarySliced);
    Ui::Panel("InnerFill", panel, Ui::Place().Inset(8.0f), UiPalette::SurfaceDeep.WithAlpha(0.97f), art.panelDarkFlat);
    Ui::Label("Title", panel, {0.05f, 0.86f, 0.95f, 0.98f}, title,
              {.size = 34.0f, .color = UiPalette::TextPrimary, .alignment = Alignment::MiddleLeft, .bold = true});
    Ui::Panel("HeaderSeparator", panel, {0.03f, 0.835f, 0.97f, 0.839f}, UiPalette::P11.WithAlpha(0.5f))
        .SetHitTarget(false);
    return panel;
}

UiRect& MetaUi::CreateMetaScroll(Ui::Parent parent, const Ui::Place& place) {
    UiRect& frame = Ui::Create("Scroll", parent, place);
    ScrollView& view =
        Ui::Scroll(frame, Ui::Place().Inset(4.0f, 4.0f, 24.0f, 4.0f), {0.0f, 0.0f, 0.0f, 0.02f}, ScrollSensitivity);
    Ui::AddScrollBar(view, ScrollBarWidth, UiPalette::P03.WithAlpha(0.95f), UiPalette::P12.WithAlpha(0.98f),
                     Ui::Place().Inset(2.0f, 4.0f, 2.0f, 4.0f));
    UiRect& content = *view.Content();
    content.SetOffsets({6.0f, content.OffsetMin().y}, {-6.0f, content.OffsetMax().y});
    Ui::Column(content,
               {.padding = {4.0f, 4.0f, 4.0f, 4.0f}, .spacing = 10.0f, .controlWidth = true, .stretchWidth = true});
    content.Node().GetOrAdd<SizeFitter>().SetFit(false, true);
    return content;
}

Image& MetaUi::CreateDialogCanvas(std::string name, int sortingOrder, Color background, SpritePtr sprite) {
    auto& image = Canvas::Create(std::move(name), sortingOrder).Node().Add<Image>();
    image.SetColor(background);
    image.SetSprite(std::move(sprite));
    return image;
}
