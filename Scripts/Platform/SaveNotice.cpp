#include "Platform/SaveNotice.h"

#include "Engine/Scene/Scenes.h"
#include "Platform/GameBootLoadingScreen.h"
#include "Platform/PlatformStatusToast.h"
#include "UI/UiPalette.h"

namespace {

constexpr float Duration = 6.0f;  // real seconds

}  // namespace

void SaveNotice::OnCreate() {
    JsonFileDataService::LocalSaveFailed.Add(this, [this](JsonFileDataService::SaveFailure why) { _now = why; });
    JsonFileDataService::LocalSaveCommitted.Add(this, [this](bool) { _now.reset(); });
    Scenes::Loaded().Add(this, &SaveNotice::OnSceneLoaded);
}

void SaveNotice::OnFrame() {
    if (_now == _told || GameBootLoadingScreen::IsActive()) return;
    _told = _now;
    _shownUntil = Clock::RealNow() + Duration;
    if (!_now) return PlatformStatusToast::Show("进度已恢复保存", Duration, UiPalette::Success);
    const bool isUnread = *_now == JsonFileDataService::SaveFailure::StillUnread;
    PlatformStatusToast::Show(isUnread ? "存档暂时无法读取，请重新启动游戏" : "进度保存失败，请检查存储空间", Duration,
                              UiPalette::Warning);
}

// A new scene takes the old one's messages away: whoever couldn't read this one to its end sees it again.
void SaveNotice::OnSceneLoaded(const std::string&) {
    if (Clock::RealNow() < _shownUntil && _now) _told.reset();
}
