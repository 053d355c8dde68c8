#include "Game.h"

#include "Boot/AlreadyRunningScreen.h"
#include "Boot/GameBootstrap.h"
#include "Boot/ShippedFiles.h"
#include "Engine/App/MessageWindow.h"
#include "Engine/Base/Files.h"
#include "Engine/Base/Log.h"
#include "Engine/Graphics/Camera.h"
#include "Engine/Resources/Resources.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/Scenes.h"
#include "Engine/Text/Font.h"
#include "UI/BattleHudFontProvider.h"

namespace {

constexpr const char* Title = "字阵奇旅：烬灯秘匣";

bool IsComplete() {
    const std::string missing = ShippedFiles::FirstMissing();
    if (missing.empty()) return true;
    Log::Error("[Game] {} is missing or incomplete", missing);
    Resources::Start(Folders::Resources());
    MessageWindow::Show(Title, "游戏文件不完整，无法启动。\n请重新安装游戏，进度不会丢失。",
                        BattleHudFontProvider::Get());
    return false;
}

void TellThatNothingCanBeDrawn() {
    MessageWindow::Show(Title, "打不开游戏画面。\n请连接显示器并更新显卡驱动（需要 OpenGL ES 3）。",
                        BattleHudFontProvider::Get());
}

// Every scene starts with nothing but a camera; its controller builds the rest.
void BuildCamera() {
    SceneNode& node = SceneNode::Create("Main Camera");
    node.SetPosition(Vector3{0.0f, 0.0f, -10.0f});
    node.Add<Camera>();
}

// Two running games would overwrite each other's save, so only the first one gets past this.
bool IsOnlyOne() {
    if (!Files::TryHold(Files::Join(Folders::PersistentData(), "game.lock"))) return false;
    // A game that was killed while it wrote leaves files of this kind.
    for (const std::string& path : Files::ListRecursively(Folders::PersistentData(), "*.new")) Files::Delete(path);
    return true;
}

void Start() {
    Scenes::Define("Gate", BuildCamera);  // nobody plays: the player has to sign in again
    Scenes::Define("MainMenu", BuildCamera);
    Scenes::Define("Battle", BuildCamera);
    Font::SetDefault(BattleHudFontProvider::Get());
    if (IsOnlyOne()) GameBootstrap::Bootstrap();
    else AlreadyRunningScreen::Show();
}

}  // namespace

int Game::Run() {
    const Application::Options options = Options();
    return IsComplete() ? Application::Run(options) : 1;
}

Application::Options Game::Options() {
    Folders::SetApplicationName("ember-quill");
    Application::SetVersion("1.0.0");
    return {.title = Title,
            .width = 1280,
            .height = 720,
            .headless = false,
            .onStart = Start,
            .onNoPicture = TellThatNothingCanBeDrawn};
}
