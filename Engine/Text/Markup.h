// Tags in texts: <b>, <i>, <color=#RRGGBB>, <size=26>, <size=90%> and <nobr>, inside which no line ends, with their
// closers, nested, names in any case. Everything else in angle brackets is text.
#pragma once

#include <string_view>
#include <vector>

#include "Engine/Text/Shaper.h"

class Markup {
public:
    explicit Markup(bool tags) : _tags(tags), _runs(1) {}

    // Takes a text apart into the characters that are shown, each with the index of its run.
    void Read(std::string_view text);

    const std::u32string& Characters() const { return _characters; }
    const std::vector<uint16_t>& RunOf() const { return _runOf; }
    const std::vector<TextRun>& Runs() const { return _runs; }

private:
    // The length of the tag at the beginning of the text after applying it; 0 when there is none.
    size_t TakeTag(std::string_view text);
    bool Open(std::string_view inside);
    bool Close(std::string_view name);
    void BeginRun();

    const bool _tags;
    std::u32string _characters;
    std::vector<uint16_t> _runOf;
    std::vector<TextRun> _runs;

    // What is open now, innermost last.
    struct Size {
        float factor, fixed;
    };
    std::vector<Color> _colors;
    std::vector<Size> _sizes;
    int _bold = 0, _italic = 0, _unbroken = 0;
    int _stretches = 0;  // that were unbroken so far: a line may end between two in a row
};
