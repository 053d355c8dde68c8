/*
 * Opens the loadout screen in two steps: Prepare collects the choices, Present builds the window
 * around them. The loadout is handed on by unique_ptr until the screen owns it, and a null one
 * makes Present do nothing.
 */
#include "Meta/RunLoadoutOverlay.h"

#include "Data/DataServiceLocator.h"
#include "Data/Saves/InitialVocabProgress.h"
#include "Data/TutorialConfig.h"
#include "Meta/Loadout/RunLoadoutScreen.h"
#include "Meta/Loadout/TutorialLoadoutDirector.h"
#include "Tutorial/TutorialSkipChrome.h"
#include "UI/CanvasOrders.h"
#include "UI/Kit.h"
#include "UI/UiAudio.h"

namespace {

// None while there are no data services.
std::unique_ptr<RunLoadout> Prepare() {
    IDataService* data = DataServiceLocator::Data();
    DictService* dict = DataServiceLocator::Dict();
    if (!data || !dict) return nullptr;
    // Runs before the loadout is built and before Present asks whether this lesson is completed,
    // so both see the state after it.
    InitialVocabProgress::EnsureLoadoutCapacityTeachMigrated(data);
    return std::make_unique<RunLoadout>(*data, *dict);
}

void Present(std::unique_ptr<RunLoadout> loadout, const std::string& battleSceneName) {
    if (!loadout) return;
    // Closes a screen that is already open, so a second call replaces it.
    if (auto* open = Scene::Find<RunLoadoutScreen>()) open->Close();
    UiAudio::Play(UiAudio::Kind::PanelOpen);
    SceneNode& root = Kit::Modal(RunLoadoutScreen::ObjectName, CanvasOrders::RunLoadout, UiPalette::P01).Node();
    root.Add<RunLoadoutScreen>().Open(std::move(loadout), battleSceneName);
    if (!TutorialConfig::IsLoadoutCapacityTeachCompleted()) root.Add<TutorialLoadoutDirector>();
    TutorialSkipChrome::Sync();
}

}  // namespace

void RunLoadoutOverlay::Show(const std::string& battleSceneName) { Present(Prepare(), battleSceneName); }

// Takes the name by value: the coroutine goes on a frame later, when a reference to the caller's
// string might no longer be valid.
Routine RunLoadoutOverlay::CoShow(std::string battleSceneName) {
    std::unique_ptr<RunLoadout> loadout = Prepare();
    co_await NextFrame();
    Present(std::move(loadout), battleSceneName);
}
