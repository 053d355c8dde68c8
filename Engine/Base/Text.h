// Everything about texts. A text is a std::string of UTF-8 everywhere. Lengths, indexes and cuts that a player can
// see (names, typing, limits) count UTF-16 units, the operations with "16" in their name; none of them ever splits
// a character. All other operations work on whole texts, so they need no counting. Nothing here depends on the
// language of the machine.
#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Raw bytes: files, archives, network bodies. The same type as a text, so that none is copied to become the other.
using Bytes = std::string;

namespace Text {

// --- Characters: for (char32_t c : Text::Characters(text)) ---
class Characters {
public:
    class Iterator {
    public:
        Iterator(const char* at, const char* end) : _at(at), _next(at), _end(end) { Read(); }
        char32_t operator*() const { return _character; }
        Iterator& operator++() {
            _at = _next;
            Read();
            return *this;
        }
        bool operator==(const Iterator& other) const { return _at == other._at; }
        // Where the character's bytes lie.
        const char* Position() const { return _at; }
        size_t ByteLength() const { return static_cast<size_t>(_next - _at); }

    private:
        void Read();

        const char* _at;
        const char* _next;
        const char* _end;
        char32_t _character = 0;
    };

    explicit Characters(std::string_view text) : _text(text) {}
    // A result such as Trim(text) would be gone before the loop's first round: it is kept here.
    template <std::same_as<std::string> T>
    explicit Characters(T&& text) : _kept(std::move(text)), _text(_kept) {}
    Characters(const Characters&) = delete;
    Characters& operator=(const Characters&) = delete;

    Iterator begin() const { return {_text.data(), _text.data() + _text.size()}; }
    Iterator end() const { return {_text.data() + _text.size(), _text.data() + _text.size()}; }

private:
    std::string _kept;
    std::string_view _text;
};
// A damaged byte reads as U+FFFD.
std::u32string ToCharacters(std::string_view text);
std::string FromCharacters(std::u32string_view characters);
void Append(std::string& text, char32_t character);
std::string Of(char32_t character);

// --- Classes of characters, of every script ---
bool IsLetter(char32_t character);
bool IsDigit(char32_t character);  // decimal digits
bool IsLetterOrDigit(char32_t character);
bool IsWordCharacter(char32_t character);  // letters, marks, decimal digits and connectors such as the underscore
bool IsWhiteSpace(char32_t character);     // U+00A0 and U+3000 included
bool IsControl(char32_t character);

// --- Lengths and cuts in UTF-16 units ---
size_t Length16(std::string_view text);
// The first units; a character that would be split is left out whole.
std::string Cut16(std::string_view text, size_t units);
// Without the last character (Backspace).
std::string WithoutLast(std::string_view text);

// --- Trimming and blankness ---
std::string Trim(std::string_view text);
// Empty or nothing but white space.
bool IsBlank(std::string_view text);

// --- Case ---
std::string Lower(std::string_view text);
std::string Upper(std::string_view text);
char32_t Lower(char32_t character);
char32_t Upper(char32_t character);

// --- Comparing: below, equal to or above 0, by UTF-16 units ---
int Compare(std::string_view a, std::string_view b);
int CompareIgnoringCase(std::string_view a, std::string_view b);
bool EqualsIgnoringCase(std::string_view a, std::string_view b);
// For std::sort, std::map and std::set.
struct Less {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return Compare(a, b) < 0; }
};
struct LessIgnoringCase {
    using is_transparent = void;
    bool operator()(std::string_view a, std::string_view b) const { return CompareIgnoringCase(a, b) < 0; }
};

// For hash maps whose keys are looked up without making a std::string.
struct Hash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>{}(text); }
    size_t operator()(std::u32string_view text) const { return std::hash<std::u32string_view>{}(text); }
};

// --- Searching: an empty part is found in every text ---
inline bool Contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }
bool ContainsIgnoringCase(std::string_view text, std::string_view part);

// --- Taking apart and putting together ---
// Every occurrence from left to right; an empty part changes nothing.
std::string Replace(std::string_view text, std::string_view part, std::string_view by);
// Always at least one piece; empty pieces stay.
std::vector<std::string> Split(std::string_view text, std::string_view separator);
// At any of these characters.
std::vector<std::string> SplitAny(std::string_view text, std::string_view separators);
// Pieces trimmed, empty ones left out.
std::vector<std::string> SplitClean(std::string_view text, std::string_view separators);
// At "\n", "\r\n" and "\r"; a line end at the very end opens no further line.
std::vector<std::string> Lines(std::string_view text);
std::string Join(const std::vector<std::string>& pieces, std::string_view separator);

// --- Outside input ---
bool IsValid(std::string_view text);
// Damaged bytes become U+FFFD, a byte-order mark at the start goes. Cheap for a sound text.
std::string Repair(std::string text);

}  // namespace Text
