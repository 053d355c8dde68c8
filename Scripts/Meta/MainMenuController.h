// The main menu: a column of buttons on the left, the screen that was opened last on the right. Builds itself on its
// first frame, perhaps before any data service exists. Lessons find its elements by their names.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Engine/Scene/Component.h"

class Button;
class Image;
class SceneNode;
class UiRect;
class UiText;
struct VocabMeta;

class MainMenuController : public Component {
public:
    static void ReadAhead();                  // its picture, while the game still starts
    static SceneNode* RuntimeUiCanvasRoot();  // the menu's canvas; none until it is built
    static void RefreshAfterPlatformReady();  // the player may be known only now

    // Which buttons the lessons leave open.
    void ApplyMenuTeachGate();
    // The story, the lesson or the question that the player's account is due for.
    void TryShowFirstLaunchStory();
    void RefreshBackpackUpgradeAlert();  // after anything that pays for a relic's next tier, or took the payment
    void ShowHomeContent();
    void ShowVocabSelection();
    void ShowWrongWordsPanel();
    void ShowMonsterCodex();
    void ShowGameSettingsPanel();
    void OnVocabSelected(int vocabId);  // enters a book
    void ReturnToLoadout(int vocabId);  // the same without a glimpse of the menu

    void OnFirstFrame() override;
    void OnFrame() override;

private:
    void CreateDefaultUI();
    void CreateMainMenuButtons(SceneNode& menuRoot);
    Button& AddMenuButton(SceneNode& menuRoot, const std::string& label, Color fill, std::function<void()> action);
    void AddCloudSaveStatusLabel(SceneNode& menuRoot);
    void RefreshCloudSaveStatus();
    void TryOpenPendingRunLoadout();
    void ShowOpeningStory();
    void OnTeachingSkipped();
    void ShowQuitGameConfirm();

    void ClearContent();
    void CreateVocabSelectionRow(SceneNode& listContent, const VocabMeta& book);

    Ref<UiRect> _contentRoot;
    Ref<Image> _activeMenuBtnImage;  // of the button pressed last: stays highlighted
    std::vector<Ref<Button>> _menuNavButtons;
    Ref<Button> _backpackMenuBtn;
    Ref<UiText> _cloudSaveStatusText;
};
