/*
 * Shows one short message on a canvas of its own, where ToastHost places it, fades it and finally
 * destroys it. Show removes an earlier toast before it builds the new one. A message for the menu
 * waits in process state until OnMenuOpened takes it out and passes it to Show.
 */
#include "Platform/PlatformStatusToast.h"

#include <algorithm>
#include <string>
#include <utility>

#include "Engine/Base/SharedState.h"
#include "Engine/Base/Text.h"
#include "Engine/UI/Ui.h"
#include "UI/CanvasOrders.h"

namespace {

constexpr float FadeStart = 0.7f;  // share of the duration after which it fades
// Shares of the screen, counted from the bottom: the upper place spans 86 to 98 percent of the
// height, the lower one 0.5 to 9.5.
const Ui::Place Usual{0.08f, 0.86f, 0.92f, 0.98f}, Evading{0.08f, 0.005f, 0.92f, 0.095f};

class ToastHost : public Component {
public:
    // Has to be called before the first frame, because OnFrame uses both references. The colors
    // are remembered since the fade starts from them each time; starting from the faded color
    // would darken the banner's alpha twice.
    void Run(float duration, Image& banner, UiText& text) {
        _duration = std::max(duration, 0.5f);
        _banner = banner;
        _text = text;
        _bannerColor = banner.GetColor();
        _textColor = text.GetColor();
    }

    void OnFrame() override {
        // Decided anew in each frame, so the toast moves down when a dialog opens under it and
        // back up when that closes.
        const Ui::Place& place = HidesDialog() ? Evading : Usual;
        _banner->Rect().SetAnchors(place.anchorMin, place.anchorMax);
        _elapsed += Clock::RealDelta();
        if (_elapsed > FadeStart * _duration) {
            // With a duration of 3 seconds the fade starts at 2.1. At 2.55 it is 0.5, which takes
            // the banner's alpha from 0.78 to 0.39.
            const float fade =
                Math::Clamp01((_elapsed - FadeStart * _duration) / std::max((1.0f - FadeStart) * _duration, 0.01f));
            _text->SetColor(_textColor.WithAlpha(1.0f - fade));
            _banner->SetColor(_bannerColor.WithAlpha((1.0f - fade) * _bannerColor.a));
        }
        if (_elapsed >= _duration) Node().Destroy();
    }

private:
    // Whether a dialog or the story has a text at the toast's usual place. Other screens stay open longer than the
    // toast.
    bool HidesDialog() const {
        const Rect screen = Node().Rect()->ScreenRect();
        // The usual place in pixels, even while the toast is at the other one. Tested against its
        // current place, it would jump back as soon as it had moved away.
        const Rect band = Rect::FromMinMax(Usual.anchorMin * screen.Size(), Usual.anchorMax * screen.Size());
        return std::ranges::any_of(Scene::FindAll<UiText>(), [&](const UiText* text) {
            const Canvas* canvas = text->GetInParents<Canvas>();
            const int order = canvas ? canvas->SortingOrder() : 0;
            // The toast's own order is left out, or its own text would drive it away.
            const bool isDialog =
                order >= CanvasOrders::Story && order != CanvasOrders::BootScreen && order != CanvasOrders::Toast;
            return isDialog && !text->Text().empty() && text->Rect().ScreenRect().Overlaps(band);
        });
    }

    Ref<Image> _banner;
    Ref<UiText> _text;
    Color _bannerColor, _textColor;
    float _elapsed = 0.0f, _duration = 0.5f;
};

struct Message {
    std::string text;
    float duration = 0.0f;
    Color color;
};
ProcessState<Message> s_forMenu;

}  // namespace

void PlatformStatusToast::Show(std::string_view message, float duration, Color color) {
    if (Text::IsBlank(message)) return;
    // Comes after the test for blank text, so a blank message leaves the current toast alone.
    DismissActive();
    Canvas& canvas = Canvas::Create("PlatformStatusToast", CanvasOrders::Toast);
    canvas.Node().KeepAcrossScenes();
    Image& banner = Ui::Panel("Banner", canvas, Usual, {0.0f, 0.0f, 0.0f, 0.78f});
    banner.SetHitTarget(false);
    UiText& text = Ui::Label("Text", banner, Ui::Place().Inset(16.0f, 6.0f, 16.0f, 6.0f), std::string(message),
                             {.size = 24.0f, .color = color});
    canvas.Node().Add<ToastHost>().Run(duration, banner, text);
}

void PlatformStatusToast::DismissActive() {
    for (ToastHost* toast : Scene::FindAll<ToastHost>()) toast->Node().Destroy();
}

void PlatformStatusToast::ShowInMenu(std::string_view message, float duration, Color color) {
    *s_forMenu = {std::string(message), duration, color};
}

void PlatformStatusToast::OnMenuOpened() {
    // Empties the slot, so a message is shown once. With nothing stored, the text is empty and
    // Show returns at once.
    const Message message = std::exchange(*s_forMenu, {});
    Show(message.text, message.duration, message.color);
}
