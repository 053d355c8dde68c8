// A list of 3,000 rows of five elements each, two of them tagged texts: how long it takes to open, to build anew as
// after a tap or a keystroke, and to draw while it stands or scrolls. The limit is 50 ms for a frame that rebuilds.
#include <benchmark/benchmark.h>

#include "Engine/App/Screen.h"
#include "Engine/Input/Input.h"
#include "Engine/Scene/World.h"
#include "Engine/UI/Ui.h"
#include "Tests/Support/TestFonts.h"

namespace {

constexpr int Rows = 3000;

void Frame() {
    World::BeginFrame(0.016);
    Input::BeginFrame();
    Pointers::Process();
    World::RunFrame();
    World::RunLate();
    Canvas::UpdateAll();
    World::EndFrame();
}

void FillRow(UiRect& row) {
    Ui::Label("Head", row, Ui::Place(0.0f, 0.5f, 1.0f, 1.0f).Inset(14.0f, 2.0f, 12.0f, 2.0f),
              "<color=#9FACD0>[5]</color> <color=#F5C842>apple</color>  【苹果】【n.】【ˈæpl】\n【例句: an apple a day】",
              {.size = 20, .alignment = Alignment::TopLeft, .overflow = Overflow::Truncate});
    Ui::Label("Stats", row, Ui::Place(0.0f, 0.0f, 1.0f, 0.48f).Inset(14.0f, 2.0f, 12.0f, 2.0f),
              "<color=#B5C2D6>攻击 +3.5 · 射程 0.28 · 暴击 4%</color>",
              {.size = 20, .alignment = Alignment::TopLeft, .overflow = Overflow::Truncate});
    Ui::Panel("Badge", row, Ui::Place::At({1.0f, 0.0f}, {60.0f, 24.0f}, {-40.0f, 20.0f}), Color::White);
    Ui::Panel("Mark", row, {0.9f, 0.06f, 0.985f, 0.94f}, Color::White);
}

class List {
public:
    explicit List(bool lazy) : _lazy(lazy) {
        Screen::SetSize(1920, 1080);
        TestFonts::Install();
        Canvas& canvas = Canvas::Create("Canvas", 0);
        _view = &Ui::Scroll(Ui::Create("List", canvas, {0.48f, 0.22f, 0.97f, 0.75f}), {}, Color::Black);
        Ui::Column(*_view->Content(), {.padding = Padding::All(10), .spacing = 6, .alignment = Alignment::TopCenter,
                                       .controlWidth = true, .controlHeight = true, .stretchWidth = true});
        _view->Content()->Node().Add<SizeFitter>().SetFit(false, true);
        Build();
    }
    ~List() { World::Reset(); }

    void Build() {
        _view->Content()->Node().DestroyChildren();
        for (int i = 0; i < Rows; ++i) {
            Image& row = Ui::Panel("Tut_RelicRow_" + std::to_string(i), *_view->Content(), {}, Color::White);
            Ui::Height(row, 118.0f);
            Ui::MakeButton(row, [] {});
            if (_lazy) {
                row.Node().Add<LazyContent>().SetBuilder(FillRow);
            } else {
                FillRow(row.Rect());
            }
        }
    }
    ScrollView& View() { return *_view; }

private:
    ScrollView* _view;
    const bool _lazy;
};

void OpenList(benchmark::State& state) {
    for (auto _ : state) {
        List list(state.range(0) != 0);
        Frame();
    }
}

void RebuildList(benchmark::State& state) {
    List list(state.range(0) != 0);
    Frame();
    for (auto _ : state) {
        list.Build();
        Frame();
    }
}

void ScrollList(benchmark::State& state) {
    List list(state.range(0) != 0);
    Frame();
    float position = 1.0f;
    for (auto _ : state) {
        list.View().SetPosition(position = position > 0.01f ? position - 0.001f : 1.0f);
        Frame();
    }
}

BENCHMARK(OpenList)->ArgName("lazy")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(RebuildList)->ArgName("lazy")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(ScrollList)->ArgName("lazy")->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace
