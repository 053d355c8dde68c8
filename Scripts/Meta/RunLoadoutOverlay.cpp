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

void RunLoadoutOverlay::Show(const std::string& battleSceneName) {
    IDataService* data = DataServiceLocator::Data();
    DictService* dict = DataServiceLocator::Dict();
    if (!data || !dict) return;
    if (auto* open = Scene::Find<RunLoadoutScreen>()) open->Close();
    UiAudio::Play(UiAudio::Kind::PanelOpen);
    InitialVocabProgress::EnsureLoadoutCapacityTeachMigrated(data);
    SceneNode& root = Kit::Modal(RunLoadoutScreen::ObjectName, CanvasOrders::RunLoadout, UiPalette::P01).Node();
    root.Add<RunLoadoutScreen>().Open(*data, *dict, battleSceneName);
    if (!TutorialConfig::IsLoadoutCapacityTeachCompleted()) root.Add<TutorialLoadoutDirector>();
    TutorialSkipChrome::Sync();
}
