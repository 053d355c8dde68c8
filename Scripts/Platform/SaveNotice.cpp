#include "Platform/SaveNotice.h"

#include <algorithm>

#include "Engine/Scene/Scenes.h"
#include "Engine/UI/Canvas.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Platform/PlatformStatusToast.h"
#include "UI/CanvasOrders.h"
#include "UI/UiPalette.h"

namespace {

constexpr float Duration = 6.0f;  // real seconds

const char* TextFor(JsonFileDataService::SaveFailure why) {
    switch (why) {
        using enum JsonFileDataService::SaveFailure;
        case CantWrite: return "进度保存失败，请检查存储空间";
        case StillUnread: return "存档暂时无法读取，请重新启动游戏";
        case LaterVersion: return "存档来自更高版本，进度不会保存，请更新游戏";
    }
    return "";
}

// Both load screens hide whatever is told beneath them.
bool IsLoading() {
    const auto isLoadScreen = [](const Canvas* canvas) { return canvas->SortingOrder() == CanvasOrders::LoadScreen; };
    return GameBootLoadingScreen::IsActive() || std::ranges::any_of(Scene::FindAll<Canvas>(), isLoadScreen);
}

}  // namespace

void SaveNotice::OnCreate() {
    JsonFileDataService::LocalSaveFailed.Add(this, [this](JsonFileDataService::SaveFailure why) { _now = why; });
    JsonFileDataService::LocalSaveCommitted.Add(this, [this](bool) { _now.reset(); });
    Scenes::Loaded().Add(this, &SaveNotice::OnSceneLoaded);
}

// Late, for a new scene makes its load screen in the first frame.
void SaveNotice::OnLateFrame() {
    if (_now == _told || IsLoading()) return;
    _told = _now;
    if (!_now) return PlatformStatusToast::Show("进度已恢复保存", Duration, UiPalette::Success);
    PlatformStatusToast::Show(TextFor(*_now), Duration, UiPalette::Warning);
}

// Before a run and after it the player has to know that what is earned may be lost.
void SaveNotice::OnSceneLoaded(const std::string&) {
    if (_now) _told.reset();
}
