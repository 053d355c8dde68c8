// A list of 3,000 rows of five elements each, two of them tagged texts: whole frames, drawing included, that open it,
// rebuild it as after a tap or a keystroke, and scroll it. A frame that rebuilds may take 50 ms at most.
#include <benchmark/benchmark.h>

#include "Engine/UI/Ui.h"
#include "Tests/Support/GameDriver.h"
#include "Tests/Support/TestFonts.h"

namespace {

// Measures how long a long scrolling list takes to open, rebuild and scroll, once with every row
// created at once and once through Ui::Rows, which creates rows when they are needed. List sets up
// the scene and fills it with Build. Each benchmark creates its GameDriver before the loop, so
// starting the game isn't timed. The argument onlySeen, 0 or 1, reaches List through
// state.range(0) and picks the way of building.
constexpr int Rows = 3000;

constexpr float RowHeight = 118.0f, Spacing = 6.0f;

std::string NameOf(int row) { return "Tut_RelicRow_" + std::to_string(row); }

void FillRow(UiRect& row) {
    // The row itself is the first of the five elements; two labels and two panels follow.
    Image& background = row.Node().Add<Image>();
    Ui::MakeButton(background, [] {});
    Ui::Label(
        "Head", row, Ui::Place(0.0f, 0.5f, 1.0f, 1.0f).Inset(14.0f, 2.0f, 12.0f, 2.0f),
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
    // Installs the fonts before Build creates any labels. The canvas outlives the List object, so
    // whoever creates several lists has to destroy the scene nodes in between.
    explicit List(bool onlySeen) : _onlySeen(onlySeen) {
        TestFonts::Install();
        Canvas& canvas = Canvas::Create("Canvas", 0);
        _view = &Ui::Scroll(Ui::Create("List", canvas, {0.48f, 0.22f, 0.97f, 0.75f}), {}, Color::Black);
        Ui::Column(*_view->Content(), {.padding = Padding::All(10),
                                       .spacing = Spacing,
                                       .alignment = Alignment::TopCenter,
                                       .controlWidth = true,
                                       .controlHeight = true,
                                       .stretchWidth = true});
        _view->Content()->Node().Add<SizeFitter>().SetFit(false, true);
        Build();
    }

    void Build() {
        // Only the rows go. The column and the fitter on the content stay, so Build can be called
        // again and again.
        _view->Content()->Node().DestroyChildren();
        if (_onlySeen) {
            Ui::Rows(
                "Rows", *_view->Content(),
                {.count = Rows, .height = RowHeight, .spacing = Spacing, .name = NameOf, .build = [](UiRect& row, int) {
                     // Runs when the list creates a row, not 3,000 times in this call.
                     FillRow(row);
                 }});
            return;
        }
        for (int i = 0; i < Rows; ++i) {
            UiRect& row = Ui::Create(NameOf(i), *_view->Content(), {});
            // The column controls heights, so each row has to state its own.
            Ui::Height(row, RowHeight);
            FillRow(row);
        }
    }
    ScrollView& View() { return *_view; }

private:
    // Belongs to the scene: not to be used once its root is destroyed.
    ScrollView* _view;
    const bool _onlySeen;
};

void OpenList(benchmark::State& state) {
    GameDriver game({.width = 1920, .height = 1080});
    for (auto _ : state) {
        List list(state.range(0) != 0);
        game.StepAndDraw();
        // Taking the list down isn't timed. The step after it gives the scene a frame without the
        // list before the next one opens.
        state.PauseTiming();
        list.View().Node().Root().Destroy();
        game.StepAndDraw();
        state.ResumeTiming();
    }
}

void RebuildList(benchmark::State& state) {
    GameDriver game({.width = 1920, .height = 1080});
    List list(state.range(0) != 0);
    game.StepAndDraw();
    for (auto _ : state) {
        // Destroying the old rows is part of the measured time.
        list.Build();
        game.StepAndDraw();
    }
}

void ScrollList(benchmark::State& state) {
    GameDriver game({.width = 1920, .height = 1080});
    List list(state.range(0) != 0);
    game.StepAndDraw();
    float position = 1.0f;
    for (auto _ : state) {
        // Goes from 1 down to about 0.01 in some 4,950 frames and then starts again at 1, so each
        // frame draws at a new position.
        list.View().SetPosition(position = position > 0.01f ? position - 0.0002f : 1.0f);
        game.StepAndDraw();
    }
}

BENCHMARK(OpenList)->ArgName("onlySeen")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(RebuildList)->ArgName("onlySeen")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);
BENCHMARK(ScrollList)->ArgName("onlySeen")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace
