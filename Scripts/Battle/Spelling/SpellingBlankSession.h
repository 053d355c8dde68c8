// How a player fills in missing letters: the word's row of cells, a keyboard on the screen, and the real one. One cell
// pulses: it takes the next letter.
#pragma once

#include <string>
#include <vector>

#include "Battle/Spelling/SpellingPuzzleGenerator.h"
#include "Engine/Base/Event.h"
#include "Engine/UI/Ui.h"

// Lets a picture pulse between its own colour and ice, in real time.
class BlankFocusPulse : public Component {
public:
    void Bind(Image& image);
    void SetActive(bool active);

    void OnFrame() override;

private:
    Ref<Image> _image;
    Color _base;
    bool _active = false;
};

class SpellingBlankSession : public Component {
public:
    static constexpr const char* KeyboardRows[] = {"QWERTYUIOP", "ASDFGHJKL", "ZXCVBNM"};

    // Fills a row with a cell for each of the word's characters.
    void BuildWord(UiRect& row, const SpellingPuzzleGenerator::Puzzle& puzzle);
    void BuildKeyboard(Ui::Parent parent, const Ui::Place& place);

    // The answer with the typed letters in place; empty while one is missing.
    std::string Answer() const;

    void SetFocus(int index);
    void TypeLetter(char letter);  // what is no letter from A to Z is ignored
    void Backspace();
    void Refuse();           // after a wrong answer: the word shakes and all cells are emptied
    void Lock();             // nothing can be typed any more
    void RestoreCapitals();  // in a solved word, whose letters were typed without them

    Event<>& Submitted() { return _submitted; }  // Enter was pressed on a complete answer

    void OnFrame() override;

private:
    struct BlankSlot {
        char Letter = 0;  // 0 = empty
        Ref<UiText> Label;
        Ref<BlankFocusPulse> Pulse;
    };
    void AddBlank(UiRect& row);
    void SetLetter(int index, char letter);
    void Shake();
    int Last() const { return static_cast<int>(_blanks.size()) - 1; }

    SpellingPuzzleGenerator::Puzzle _puzzle;
    std::vector<BlankSlot> _blanks;
    Ref<UiRect> _row;
    Event<> _submitted;
    int _focus = 0;
    float _shakesFor = 0.0f;  // seconds
    bool _locked = false;
};
