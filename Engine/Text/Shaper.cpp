#include "Engine/Text/Shaper.h"

#include <linebreak.h>
#include <utf8proc.h>

#include <string>
#include <unordered_map>

#include "Engine/Text/Markup.h"

namespace {

constexpr size_t LongestWord = 200;          // characters that are shaped together
constexpr size_t RememberedLetters = 30000;  // in either half of Memory: several full screens
constexpr float TabWidth = 2.0f;

// Ideographs, kana and the wide forms of punctuation: they fill a square and need no spaces between them.
bool IsWide(char32_t c) {
    return (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xF900 && c < 0xFB00) || (c >= 0xFE30 && c < 0xFE50) ||
           (c >= 0xFF00 && c < 0xFF61) || (c >= 0x20000 && c < 0x40000);
}

bool IsIdeograph(char32_t c) { return c >= 0x3400 && c < 0xA000; }

bool IsQuote(char32_t c) { return c >= 0x2018 && c <= 0x201D; }

// Letters that join to words, marks included.
bool IsWordLetter(char32_t c) {
    if (c < 0x80) return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z');
    if (c < 0xC0 || c >= 0x2000) return false;
    const utf8proc_category_t category = utf8proc_category(static_cast<utf8proc_int32_t>(c));
    return category >= UTF8PROC_CATEGORY_LU && category <= UTF8PROC_CATEGORY_ME;
}

// Quotation marks are as wide as an ideograph beside Chinese text and narrow within English.
bool IsEnglishQuote(std::u32string_view text, size_t index) {
    const bool afterWide = index > 0 && IsWide(text[index - 1]);
    const bool beforeWide = index + 1 < text.size() && IsWide(text[index + 1]);
    const bool touchesLetter =
        (index > 0 && text[index - 1] > ' ') || (index + 1 < text.size() && text[index + 1] > ' ');
    return !afterWide && !beforeWide && touchesLetter;
}

constexpr char32_t Dash = 0x2014;  // a Chinese dash is two of them, which fonts join to one stroke

bool BelongsToWord(std::u32string_view text, size_t index) {
    const char32_t c = text[index];
    return IsWordLetter(c) || c == Dash || (IsQuote(c) && IsEnglishQuote(text, index));
}

// Wide punctuation that leaves one half of its square empty: the left one, or the right one.
bool IsOpening(char32_t c) { return std::u32string_view(U"（《〈【〔「『“‘").find(c) != std::u32string_view::npos; }
bool IsClosing(char32_t c) {
    return std::u32string_view(U"）》〉】〕」』”’，。、").find(c) != std::u32string_view::npos;
}
constexpr float EmptyHalf = 0.5f, FullSquare = 0.95f;

// Where Chinese readers pause. Marks within brackets don't count: what is in them belongs together.
class Pauses {
public:
    // The flags of the next character, `c`. `following` comes behind it.
    int Read(char32_t c, char32_t following) {
        const auto isOneOf = [c](std::u32string_view marks) { return marks.find(c) != std::u32string_view::npos; };
        if (isOneOf(U"（《〈【〔「『")) ++_depth;
        if (isOneOf(U"）》〉】〕」』")) _depth = std::max(_depth - 1, 0);
        if (_depth > 0) return 0;
        if (isOneOf(U"、的")) return ShapedLetter::WordEnd;  // others may begin the next word as well
        // "【猫】【n.】" is a list. A single bracket names something within a sentence: "点击【换词】按钮".
        if (c == U'】') return following == U'【' ? ShapedLetter::Stop : ShapedLetter::WordEnd;
        return isOneOf(U"。；！？") ? ShapedLetter::Stop : isOneOf(U"，：") ? ShapedLetter::Pause : 0;
    }

private:
    int _depth = 0;
};

// The dot of "甲乙·丙丁" fills a square. One that separates the parts of a line has its spaces already.
constexpr char32_t MiddleDot = 0xB7;
bool IsBetweenSpaces(std::u32string_view text, size_t index) {
    return index > 0 && index + 1 < text.size() && text[index - 1] == U' ' && text[index + 1] == U' ';
}

// What the line breaker is told instead where its rules don't suit these texts.
char32_t ForBreaking(std::u32string_view text, size_t index) {
    const char32_t c = text[index];
    // A transcription is one word: "/fəˈnetɪks/" never breaks before a stress mark or after its first slash.
    if (c == 0x2C8 || c == 0x2CC) return U'a';
    if (c == U'/' && (index == 0 || !IsWordLetter(text[index - 1]))) return U'a';
    // A dot between two names stays with the first.
    if (c == MiddleDot || c == 0x2022) return 0x30FB;
    // It aborts on the letters that flags are made of and on the code that stands for no character.
    if ((c >= 0x1F1E6 && c <= 0x1F1FF) || c == 0xFFFF) return U'字';
    return c;
}

std::vector<char> FindBreaks(std::u32string_view text) {
    static const bool s_ready = (init_linebreak(), true);
    static_cast<void>(s_ready);
    std::vector<utf32_t> characters(text.size());
    for (size_t i = 0; i < text.size(); ++i) characters[i] = ForBreaking(text, i);
    std::vector<char> breaks(text.size());
    set_linebreaks_utf32(characters.data(), characters.size(), "zh", breaks.data());
    return breaks;
}

class Builder {
public:
    Builder(const Markup& markup, Font& font, ShapedText& result)
        : _text(markup.Characters()), _runOf(markup.RunOf()), _font(font), _result(result) {
        _result.letters.reserve(_text.size());
    }

    void Build() {
        for (size_t at = 0; at < _text.size();) {
            size_t end = at;
            while (end < _text.size() && end - at < LongestWord && _runOf[end] == _runOf[at] &&
                   BelongsToWord(_text, end) && (_text[end] == Dash) == (_text[at] == Dash)) {
                ++end;
            }
            if (end > at) {
                AddWord(at, end);
                at = end;
            } else {
                AddCharacter(at++);
            }
        }
        MarkBreaks();
    }

private:
    void AddWord(size_t from, size_t to) {
        int last = -1;
        for (const Font::Letter& letter : _font.FindWord(_text.substr(from, to - from))) {
            const int character = static_cast<int>(from) + letter.character;
            Add(letter, character, character == last || letter.advance == 0.0f ? ShapedLetter::Attached : 0);
            last = character;
        }
    }

    void AddCharacter(size_t index) {
        const char32_t c = _text[index];
        const int character = static_cast<int>(index);
        if (c == U'\n') return Add({}, character, ShapedLetter::Space);
        if (c < U' ') return Add({.advance = c == U'\t' ? TabWidth : 0.0f}, character, ShapedLetter::Space);

        const Font::Letter& letter = _font.Find(c);
        const bool blank = c == U' ' || c == 0x3000;
        const bool ignorable = c == 0xFEFF || (c >= 0x200B && c <= 0x200F) || (c >= 0xFE00 && c <= 0xFE0F);
        if (ignorable) return Add({}, character, ShapedLetter::Attached);
        Add(letter, character, blank ? ShapedLetter::Space : IsWide(c) ? ShapedLetter::Wide : 0);
        if (index > 0) CloseUp(_text[index - 1], c);
        if (c == MiddleDot && IsBetweenSpaces(_text, index)) Narrow(_result.letters.back());
    }

    static void Narrow(ShapedLetter& letter) {
        if (letter.advance < FullSquare) return;
        letter.advance -= EmptyHalf;
        letter.offset.x -= 0.5f * EmptyHalf;
    }

    // Of two marks in a row only one keeps its empty half: "。》" and "】【" would fall apart otherwise.
    void CloseUp(char32_t before, char32_t c) {
        if (IsIdeograph(before) || IsIdeograph(c)) return;
        ShapedLetter& last = _result.letters.back();
        ShapedLetter& previous = _result.letters[_result.letters.size() - 2];
        if (last.advance < FullSquare || previous.advance < FullSquare) return;
        if (IsClosing(before) && (IsClosing(c) || IsOpening(c))) {
            previous.advance -= EmptyHalf;
        } else if (IsOpening(before) && IsOpening(c)) {
            last.advance -= EmptyHalf;
            last.offset.x -= EmptyHalf;
        }
    }

    void Add(const Font::Letter& letter, int character, int flags) {
        _result.letters.push_back({.face = letter.face,
                                   .glyph = letter.glyph,
                                   .run = _runOf[static_cast<size_t>(character)],
                                   .flags = static_cast<uint8_t>(flags),
                                   .advance = letter.advance,
                                   .offset = letter.offset,
                                   .character = character});
    }

    // A break after a character belongs to the last letter that stands for it.
    void MarkBreaks() {
        const std::vector<char> breaks = FindBreaks(_text);
        auto& letters = _result.letters;
        Pauses pauses;
        for (size_t i = 0; i < letters.size(); ++i) {
            const size_t next = i + 1 < letters.size() ? static_cast<size_t>(letters[i + 1].character) : _text.size();
            if (next == static_cast<size_t>(letters[i].character)) continue;
            letters[i].flags |=
                static_cast<uint8_t>(pauses.Read(_text[next - 1], next < _text.size() ? _text[next] : U'\0'));
            if (_text[next - 1] == U'\n') {
                letters[i].flags |= ShapedLetter::MustBreak;
            } else if (breaks[next - 1] == LINEBREAK_ALLOWBREAK && !IsUnbroken(next - 1, next)) {
                letters[i].flags |= ShapedLetter::MayBreak;
            }
        }
    }

    bool IsUnbroken(size_t before, size_t next) const {
        if (next >= _text.size()) return false;
        const int stretch = _result.runs[_runOf[before]].unbroken;
        return stretch != 0 && stretch == _result.runs[_runOf[next]].unbroken;
    }

    std::u32string_view _text;
    const std::vector<uint16_t>& _runOf;
    Font& _font;
    ShapedText& _result;
};

// The texts shaped lately. When the younger half is full it becomes the older half, and texts that were not used since
// the last time are dropped.
class Memory {
public:
    struct Key {
        const Font* font;
        bool tags;
        std::string_view text;
        bool operator==(const Key&) const = default;
    };

    ShapedTextPtr Find(const Key& key) {
        if (const auto found = _young.find(key); found != _young.end()) return found->second->shaped;
        const auto found = _old.find(key);
        if (found == _old.end()) return nullptr;
        auto entry = std::move(found->second);
        _old.erase(found);
        return Keep(std::move(entry), key);
    }

    ShapedTextPtr Add(const Key& key, ShapedTextPtr shaped) {
        return Keep(std::make_unique<Entry>(Entry{std::string(key.text), std::move(shaped)}), key);
    }

    void Clear() {
        _young.clear();
        _old.clear();
        _youngLetters = 0;
    }

private:
    struct Entry {
        std::string text;  // Key::text points into it
        ShapedTextPtr shaped;
    };
    struct Hash {
        size_t operator()(const Key& key) const {
            return std::hash<std::string_view>()(key.text) ^ std::hash<const void*>()(key.font) ^ size_t { key.tags };
        }
    };
    using Map = std::unordered_map<Key, std::unique_ptr<Entry>, Hash>;

    ShapedTextPtr Keep(std::unique_ptr<Entry> entry, const Key& key) {
        if (_youngLetters > RememberedLetters) {
            _old = std::move(_young);
            _young.clear();
            _youngLetters = 0;
        }
        ShapedTextPtr shaped = entry->shaped;
        _youngLetters += shaped->letters.size() + 1;
        const Key own{key.font, key.tags, entry->text};
        _young.emplace(own, std::move(entry));
        return shaped;
    }

    Map _young, _old;
    size_t _youngLetters = 0;
};

}  // namespace

ShapedTextPtr Shaper::Shape(std::string_view text, Font& font, bool tags) {
    static auto& s_memory = *new Memory;
    static uint32_t s_generation = 0;
    if (s_generation != Font::Generation()) {
        s_generation = Font::Generation();
        s_memory.Clear();
    }
    const Memory::Key key{&font, tags, text};
    if (ShapedTextPtr known = s_memory.Find(key)) return known;

    Markup markup(tags);
    markup.Read(text);
    auto shaped = std::make_shared<ShapedText>();
    shaped->runs = markup.Runs();
    shaped->characterCount = static_cast<int>(markup.Characters().size());
    shaped->generation = s_generation;
    Builder(markup, font, *shaped).Build();
    return s_memory.Add(key, std::move(shaped));
}
