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
    static void ReadAhead();                  // loads its picture while the game is still starting
    static SceneNode* RuntimeUiCanvasRoot();  // the menu's canvas; none until it is built
    static void RefreshAfterPlatformReady();  // once the account is signed in and its save is open

    // Enables the buttons that the lessons allow.
    void ApplyMenuTeachGate();
    // Opens the story, the lesson or the question that is due for the player's account.
    void TryShowFirstLaunchStory();
    void RefreshBackpackUpgradeAlert();  // call it when relic fragments were earned or spent
    void ShowHomeContent();
    void ShowVocabSelection();
    void ShowWrongWordsPanel();
    void ShowMonsterCodex();
    void ShowGameSettingsPanel();
    void OnVocabSelected(int vocabId);  // enters a book
    void ReturnToLoadout(int vocabId);  // the same at once: the menu isn't seen in between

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
