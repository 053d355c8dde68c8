#include "Meta/RunLoadoutOverlay.h"

#include "Data/DataServiceLocator.h"
#include "Meta/Loadout/RunLoadoutScreen.h"
#include "UI/CanvasOrders.h"
#include "UI/Kit.h"
#include "UI/UiAudio.h"

void RunLoadoutOverlay::Show(const std::string& battleSceneName) {
    IDataService* data = DataServiceLocator::Data();
    DictService* dict = DataServiceLocator::Dict();
    if (!data || !dict) return;
    if (auto* open = Scene::Find<RunLoadoutScreen>()) open->Close();
    UiAudio::Play(UiAudio::Kind::PanelOpen);
    Kit::Modal(RunLoadoutScreen::ObjectName, CanvasOrders::RunLoadout, UiPalette::P01)
        .Node()
        .Add<RunLoadoutScreen>()
        .Open(*data, *dict, battleSceneName);
}
