// Covers the battle until the player departs: shows the run's words to learn while the cave is made behind it.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "Data/WordEntry.h"
#include "Engine/Graphics/Sprite.h"
#include "Engine/UI/UiRect.h"

class Button;
class Image;
class UiText;

class BattleLoadScreen : public Component {
public:
    static BattleLoadScreen& Create(SpritePtr backgroundSprite);      // none = a plain one

    void SetProgress(float t);                  // 0..1, never back
    // Rows for up to five words. Without a handler they can't be swapped.
    void BindTaskWords(int vocabId, const std::vector<const WordEntry*>& words, bool allowSwap,
                       std::function<void(int row)> onSwapClicked);
    void SetHint(const std::string& text);
    void SetModalOpen(bool open);               // no swapping and no departing meanwhile
    bool ModalOpen() const { return _modalOpen; }
    void ShowSwapConfirm(const std::string& english, std::function<void()> onYes, std::function<void()> onNo);
    void TryBeginSwapTeach();
    void DismissSwapTeach();

    void ShowDepartButton();
    bool DepartRequested() const { return _departRequested; }

private:
    bool _modalOpen = false;
    bool _departRequested = false;
};
