/*
 * Splits a text into the characters that are shown and a list of runs, each holding one style.
 * When tags are on, Read offers each '<' to TakeTag, which hands the inside to Open or Close;
 * these change what is open now, and BeginRun turns that state into a run. A refused tag changes
 * nothing, so its '<' is read as an ordinary character. Characters and run indexes grow together,
 * and the constructor's first run makes sure that there is one to point at.
 */
#include "Engine/Text/Markup.h"

#include <optional>

#include "Engine/Base/Colors.h"
#include "Engine/Base/Numbers.h"
#include "Engine/Base/Text.h"

namespace {

constexpr size_t LongestTag = 32;  // with its brackets; what is longer is text
// Run indexes are stored in 16 bits. TakeTag refuses tags once there are 65535 runs, so the
// highest index is 65534 and the cast in Read loses nothing.
constexpr size_t MostRuns = 0xFFFF;
constexpr float LargestFactor = 10.0f, LargestSize = 1000.0f;

}  // namespace

void Markup::Read(std::string_view text) {
    _characters.reserve(text.size());
    _runOf.reserve(text.size());
    const auto end = Text::Characters(text).end();
    for (auto at = Text::Characters(text).begin(); at != end;) {
        if (_tags && *at == U'<') {
            const auto position = static_cast<size_t>(at.Position() - text.data());
            if (const size_t length = TakeTag(text.substr(position))) {
                at = Text::Characters::Iterator(at.Position() + length, text.data() + text.size());
                continue;
            }
        }
        _characters.push_back(*at);
        _runOf.push_back(static_cast<uint16_t>(_runs.size() - 1));
        ++at;
    }
}

size_t Markup::TakeTag(std::string_view text) {
    const size_t close = text.substr(0, LongestTag).find('>');
    if (close == text.npos || _runs.size() == MostRuns) return 0;
    std::string_view inside = text.substr(1, close - 1);
    if (inside.starts_with('/')) return Close(inside.substr(1)) ? close + 1 : 0;

    return Open(inside) ? close + 1 : 0;
}

bool Markup::Open(std::string_view inside) {
    const size_t equals = inside.find('=');
    const std::string_view name = inside.substr(0, equals);
    const std::string_view value = equals == inside.npos ? std::string_view() : inside.substr(equals + 1);
    // The names b, i and nobr are compared with the whole inside, so "b=1" stays text; color and
    // size need a value.
    if (Text::EqualsIgnoringCase(inside, "b")) {
        ++_bold;
    } else if (Text::EqualsIgnoringCase(inside, "i")) {
        ++_italic;
    } else if (Text::EqualsIgnoringCase(inside, "nobr")) {
        // Only the outermost nobr starts a new stretch, and nested ones keep its number. Two in a
        // row get 1 and 2, which lets the shaper break between them.
        if (_unbroken++ == 0) ++_stretches;
    } else if (Text::EqualsIgnoringCase(name, "color")) {
        const auto color = value.starts_with('#') ? Colors::FromHex(value) : std::nullopt;
        if (!color) return false;
        _colors.push_back(*color);
    } else if (Text::EqualsIgnoringCase(name, "size")) {
        const bool share = value.ends_with('%');
        const auto number = Numbers::ParseFloat(share ? value.substr(0, value.size() - 1) : value);
        if (!number || *number <= 0.0f) return false;
        // A share counts from the text's own size, not from an enclosing tag: 50% inside 50% is
        // still 0.5. 2000% is held at 10.
        _sizes.push_back(share ? Size{std::min(*number / 100.0f, LargestFactor), 0.0f}
                               : Size{1.0f, std::min(*number, LargestSize)});
    } else {
        return false;
    }
    BeginRun();
    return true;
}

// Closes the innermost tag of this name, also when tags cross. A closer without an opener is swallowed: it is left
// over from a cut text and means nothing to a reader.
bool Markup::Close(std::string_view name) {
    if (Text::EqualsIgnoringCase(name, "b")) {
        _bold = std::max(_bold - 1, 0);
    } else if (Text::EqualsIgnoringCase(name, "i")) {
        _italic = std::max(_italic - 1, 0);
    } else if (Text::EqualsIgnoringCase(name, "nobr")) {
        _unbroken = std::max(_unbroken - 1, 0);
    } else if (Text::EqualsIgnoringCase(name, "color")) {
        if (!_colors.empty()) _colors.pop_back();
    } else if (Text::EqualsIgnoringCase(name, "size")) {
        if (!_sizes.empty()) _sizes.pop_back();
    } else {
        return false;
    }
    BeginRun();
    return true;
}

void Markup::BeginRun() {
    TextRun run;
    if (!_colors.empty()) run.color = _colors.back(), run.isColored = true;
    if (!_sizes.empty()) run.sizeFactor = _sizes.back().factor, run.fixedSize = _sizes.back().fixed;
    run.bold = _bold > 0;
    run.italic = _italic > 0;
    run.unbroken = _unbroken > 0 ? _stretches : 0;

    if (run == _runs.back()) return;
    // A run that no character uses yet is overwritten: bold and italic opened before the first
    // letter both land in run 0.
    const bool isUsed = !_runOf.empty() && _runOf.back() == _runs.size() - 1;
    if (isUsed) {
        _runs.push_back(run);
    } else {
        _runs.back() = run;
    }
}
