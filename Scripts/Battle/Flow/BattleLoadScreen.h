// Covers the battle until the player departs: shows the run's words to learn while the cave is made behind it. The
// director feeds it words and progress and destroys it at the end.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Engine/Resources/Assets.h"
#include "Engine/UI/UiRect.h"

struct WordEntry;
class Button;
class Image;
class UiText;

class BattleLoadScreen : public Component {
public:
    using SwapHandler = std::function<void(int row)>;

    static BattleLoadScreen& Create(SpritePtr backgroundSprite);  // none = a plain one

    void SetProgress(float t);  // 0..1, never back
    // Rows for up to five words. Without a handler they can't be swapped.
    void BindTaskWords(int vocabId, const std::vector<const WordEntry*>& words,
                       const SwapHandler& onSwapClicked = nullptr);
    void SetHint(const std::string& text);

    // A swap asks first, then checks the spelling: no swapping and no departing meanwhile.
    void ShowSwapConfirm(const std::string& english, std::function<void()> onYes, std::function<void()> onNo);
    void SetModalOpen(bool open);
    bool ModalOpen() const { return _modalOpen; }

    void ShowDepartButton();
    bool DepartRequested() const { return _departRequested; }

    void OnFrame() override;
    void OnLateFrame() override;

private:
    void Build(const SpritePtr& background);
    void AddRow(int index, int count, const WordEntry& word, const SwapHandler& onSwapClicked);

    Ref<UiRect> _fill, _progressBar, _wordListRoot;
    Ref<Button> _departButton;
    Ref<UiText> _statusText, _hintText;
    std::vector<Ref<Button>> _swapButtons;
    int _vocabId = 0;
    float _targetProgress = 0.0f;
    float _appliedProgress = -1.0f;  // what the bar shows
    bool _modalOpen = false;
    bool _departRequested = false;
};
