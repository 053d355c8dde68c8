/*
 * Handles UTF-8 through one decoder, Next, which the iterator of Characters and IsValid share.
 * Functions that look at characters walk Characters, and those that return a part of the text turn
 * the iterator's Position into a byte offset. The way back to bytes is Append, which keeps its
 * output valid. Character classes and the case of characters beyond ASCII come from utf8proc.
 * Replace and Split search plain bytes, which is enough because in valid UTF-8 no character's
 * bytes begin inside another's.
 */
#include "Engine/Base/Text.h"

#include <utf8proc.h>

#include <algorithm>
#include <cstring>

namespace Text {

namespace {

constexpr char32_t Damaged = 0xFFFD;
constexpr std::string_view ByteOrderMark = "\xEF\xBB\xBF";

bool IsAscii(char32_t character) { return character < 0x80; }
bool IsContinuation(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

// Reads the character at a place before the end and moves behind it. Damaged bytes are read together, up to the first
// one that doesn't fit, so that a character that was cut off gives one U+FFFD and not three.
char32_t Next(const char*& at, const char* end, bool& sound) {
    // At least one byte is consumed whatever it holds, so loops over damaged text still reach the
    // end. The cast matters where char is signed: bytes from 0x80 on would be negative and fit
    // none of the ranges below.
    const auto first = static_cast<unsigned char>(*at++);
    sound = true;
    if (first < 0x80) return first;

    // The second byte's range rules out overlong forms, surrogates and what lies above U+10FFFF.
    int more = 0;
    unsigned char low = 0x80, high = 0xBF;
    char32_t character = 0;
    if (first >= 0xC2 && first <= 0xDF) {
        more = 1;
        character = first & 0x1F;
    } else if (first >= 0xE0 && first <= 0xEF) {
        more = 2;
        character = first & 0x0F;
        // The smallest and largest sound sequences show the limits: E0 A0 80 is U+0800, ED 9F BF
        // is U+D7FF, F0 90 80 80 is U+10000 and F4 8F BF BF is U+10FFFF.
        if (first == 0xE0) low = 0xA0;
        if (first == 0xED) high = 0x9F;
    } else if (first >= 0xF0 && first <= 0xF4) {
        more = 3;
        character = first & 0x07;
        if (first == 0xF0) low = 0x90;
        if (first == 0xF4) high = 0x8F;
    }
    // A first byte that fits no branch, such as a stray continuation byte, C0 or F5, leaves `more`
    // at 0 and is damaged by itself.
    sound = more > 0;
    for (; more > 0; --more) {
        // The byte that doesn't fit stays unread, as it may begin the next character: E2 82 41
        // gives U+FFFD and then 'A'.
        if (at == end || static_cast<unsigned char>(*at) < low || static_cast<unsigned char>(*at) > high) {
            sound = false;
            break;
        }
        // Each further byte adds six bits: E2 82 AC goes from 0x2 to 0x82 to 0x20AC.
        character = character << 6 | (static_cast<unsigned char>(*at++) & 0x3F);
        // Only the second byte has a narrowed range; later ones may be any continuation byte.
        low = 0x80;
        high = 0xBF;
    }
    return sound ? character : Damaged;
}

size_t Units(char32_t character) { return character >= 0x10000 ? 2 : 1; }

// Surrogates lie below U+E000 … U+FFFF, so characters beyond U+FFFF sort before those.
char32_t OrderOf(char32_t character) {
    // U+10000 … U+10FFFF become 0xD800 … 0x10D7FF, and U+E000 becomes 0x11E000, so the three
    // ranges keep apart and in UTF-16 order.
    if (character >= 0x10000) return character - 0x10000 + 0xD800;
    return character < 0xD800 ? character : character + 0x110000;
}

// Damaged bytes come out as U+FFFD, since the slower path decodes and encodes everything; Repair
// relies on this. For ASCII characters the map must return ASCII, because the fast path writes the
// result back into a single byte.
template <class Map>
std::string MapCharacters(std::string_view text, Map map) {
    if (std::ranges::all_of(text, [](char byte) { return IsAscii(static_cast<unsigned char>(byte)); })) {
        std::string result(text);
        for (char& letter : result) letter = static_cast<char>(map(static_cast<char32_t>(letter)));
        return result;
    }
    std::string result;
    // Only a first guess: a mapped character can need more bytes than the one it replaces.
    result.reserve(text.size());
    for (char32_t character : Characters(text)) Append(result, map(character));
    return result;
}

utf8proc_category_t CategoryOf(char32_t character) {
    return utf8proc_category(static_cast<utf8proc_int32_t>(character));
}

std::string_view FromFirstSeen(std::string_view text) {
    const Characters characters(text);
    auto it = characters.begin();
    while (it != characters.end() && IsWhiteSpace(*it)) ++it;
    // If all is white space, the iterator stands at the end and the result is empty.
    return text.substr(static_cast<size_t>(it.Position() - text.data()));
}

// Walks backwards: finds the first byte of the last character, decodes from there and drops the
// character if it is white space.
std::string_view ToLastSeen(std::string_view text) {
    while (!text.empty()) {
        size_t last = text.size() - 1;
        while (last > 0 && IsContinuation(text[last])) --last;
        if (!IsWhiteSpace(*Characters(text.substr(last)).begin())) break;
        text = text.substr(0, last);
    }
    return text;
}

}  // namespace

void Characters::Iterator::Read() {
    bool sound;
    // At the end nothing is read: the character keeps its old value, so an end iterator must not
    // be dereferenced. Whether the bytes were sound is dropped here; only IsValid can tell damage
    // from a real U+FFFD.
    if (_at != _end) _character = Next(_next, _end, sound);
}

std::u32string ToCharacters(std::string_view text) {
    std::u32string characters;
    // A character takes at least one byte, so this is always enough.
    characters.reserve(text.size());
    for (char32_t character : Characters(text)) characters.push_back(character);
    return characters;
}

std::string FromCharacters(std::u32string_view characters) {
    std::string text;
    text.reserve(characters.size());
    for (char32_t character : characters) Append(text, character);
    return text;
}

void Append(std::string& text, char32_t character) {
    if (IsAscii(character)) {
        text.push_back(static_cast<char>(character));
        return;
    }
    // Surrogates and values above U+10FFFF have no valid UTF-8 form. Replacing them means that
    // each call adds exactly one character.
    if (character > 0x10FFFF || (character >= 0xD800 && character < 0xE000)) character = Damaged;
    utf8proc_uint8_t bytes[4];
    const auto length = utf8proc_encode_char(static_cast<utf8proc_int32_t>(character), bytes);
    text.append(reinterpret_cast<const char*>(bytes), static_cast<size_t>(length));
}

std::string Of(char32_t character) {
    std::string text;
    Append(text, character);
    return text;
}

bool IsLetter(char32_t character) {
    const auto category = CategoryOf(character);
    // This and the range checks below depend on the order of utf8proc's categories: the letters LU
    // to LO, then the marks, then ND.
    return category >= UTF8PROC_CATEGORY_LU && category <= UTF8PROC_CATEGORY_LO;
}
bool IsDigit(char32_t character) { return CategoryOf(character) == UTF8PROC_CATEGORY_ND; }
bool IsLetterOrDigit(char32_t character) { return IsLetter(character) || IsDigit(character); }
bool IsWordCharacter(char32_t character) {
    const auto category = CategoryOf(character);
    // The other kinds of number come after ND and stay out: '²' is no word character.
    return (category >= UTF8PROC_CATEGORY_LU && category <= UTF8PROC_CATEGORY_ND) || category == UTF8PROC_CATEGORY_PC;
}
bool IsWhiteSpace(char32_t character) {
    if (IsAscii(character)) return character == ' ' || (character >= '\t' && character <= '\r');
    const auto category = CategoryOf(character);
    // U+0085, a line break, has the category of control characters and must be named by itself.
    return character == 0x85 || (category >= UTF8PROC_CATEGORY_ZS && category <= UTF8PROC_CATEGORY_ZP);
}
bool IsControl(char32_t character) { return CategoryOf(character) == UTF8PROC_CATEGORY_CC; }

size_t Length16(std::string_view text) {
    size_t units = 0;
    for (char32_t character : Characters(text)) units += Units(character);
    return units;
}

std::string Cut16(std::string_view text, size_t units) {
    const Characters characters(text);
    for (auto it = characters.begin(); it != characters.end(); ++it) {
        const size_t taken = Units(*it);
        // Checked before subtracting, so `units` can't wrap around. With 'a' and U+1F600 cut to 2
        // units, 'a' leaves 1, the next needs 2, and "a" is returned.
        if (taken > units) return std::string(text.substr(0, static_cast<size_t>(it.Position() - text.data())));
        units -= taken;
    }
    return std::string(text);
}

// Steps back one byte, then on to the character's first byte: for C3 A9, `end` goes from 2 to 1 to
// 0. A combining mark counts as a character of its own, so its base letter stays.
std::string WithoutLast(std::string_view text) {
    size_t end = text.size();
    if (end > 0) --end;
    while (end > 0 && IsContinuation(text[end])) --end;
    return std::string(text.substr(0, end));
}

std::string Trim(std::string_view text) { return std::string(FromFirstSeen(ToLastSeen(text))); }

bool IsBlank(std::string_view text) {
    for (char32_t character : Characters(text)) {
        if (!IsWhiteSpace(character)) return false;
    }
    return true;
}

char32_t Lower(char32_t character) {
    if (IsAscii(character)) return character >= 'A' && character <= 'Z' ? character + 32 : character;
    // One character always becomes one character; mappings that would give several are not made.
    return static_cast<char32_t>(utf8proc_tolower(static_cast<utf8proc_int32_t>(character)));
}
char32_t Upper(char32_t character) {
    if (IsAscii(character)) return character >= 'a' && character <= 'z' ? character - 32 : character;
    return static_cast<char32_t>(utf8proc_toupper(static_cast<utf8proc_int32_t>(character)));
}
std::string Lower(std::string_view text) {
    return MapCharacters(text, [](char32_t c) { return Lower(c); });
}
std::string Upper(std::string_view text) {
    return MapCharacters(text, [](char32_t c) { return Upper(c); });
}

int Compare(std::string_view a, std::string_view b) {
    const auto [inA, inB] = std::mismatch(a.begin(), a.end(), b.begin(), b.end());
    // When one text begins with the other, the shorter comes first: "ab" against "abc" gives 0 - 1
    // = -1.
    if (inA == a.end() || inB == b.end()) return (inA != a.end()) - (inB != b.end());

    // Bytes of UTF-8 sort like UTF-16 units, except for characters of four bytes: those sort before U+E000 … U+FFFF.
    const auto byteA = static_cast<unsigned char>(*inA), byteB = static_cast<unsigned char>(*inB);
    const bool pairA = byteA >= 0xF0, pairB = byteB >= 0xF0;
    // 0xEE is the first byte of U+E000. U+10000 (F0 …) against U+FF01 (EF …) gives -1, as its
    // first UTF-16 unit, 0xD800, is the lower one. Continuation bytes are below 0xEE and never get
    // here.
    if (pairA != pairB && byteA >= 0xEE && byteB >= 0xEE) return pairA ? -1 : 1;
    return byteA < byteB ? -1 : 1;
}

int CompareIgnoringCase(std::string_view a, std::string_view b) {
    const Characters left(a), right(b);
    auto l = left.begin(), r = right.begin();
    for (; l != left.end() && r != right.end(); ++l, ++r) {
        // Folding to upper case also decides where signs between the two cases go: '_' (0x5F)
        // sorts after 'Z' (0x5A) and so after every ASCII letter.
        const char32_t x = OrderOf(Upper(*l)), y = OrderOf(Upper(*r));
        if (x != y) return x < y ? -1 : 1;
    }
    return (l != left.end()) - (r != right.end());
}

bool EqualsIgnoringCase(std::string_view a, std::string_view b) { return CompareIgnoringCase(a, b) == 0; }
bool ContainsIgnoringCase(std::string_view text, std::string_view part) { return Contains(Upper(text), Upper(part)); }

std::string Replace(std::string_view text, std::string_view part, std::string_view by) {
    // An empty part would be found at `from` again and again, and the loop would never end.
    if (part.empty()) return std::string(text);
    std::string result;
    size_t from = 0;
    // The search goes on behind the match in the source, so inserted text is never searched: "aaa"
    // with "aa" replaced by "b" gives "ba".
    for (size_t at; (at = text.find(part, from)) != text.npos; from = at + part.size()) {
        result += text.substr(from, at - from);
        result += by;
    }
    result += text.substr(from);
    return result;
}

std::vector<std::string> Split(std::string_view text, std::string_view separator) {
    std::vector<std::string> pieces;
    size_t from = 0;
    if (!separator.empty()) {
        for (size_t at; (at = text.find(separator, from)) != text.npos; from = at + separator.size()) {
            pieces.emplace_back(text.substr(from, at - from));
        }
    }
    // What follows the last separator, even if empty: "a," gives "a" and "". With an empty
    // separator it is the whole text.
    pieces.emplace_back(text.substr(from));
    return pieces;
}

std::vector<std::string> SplitAny(std::string_view text, std::string_view separators) {
    // Decoded, so that a separator of several bytes is compared as a whole character and not byte
    // by byte.
    const std::u32string ends = ToCharacters(separators);
    std::vector<std::string> pieces;
    size_t from = 0;
    const Characters characters(text);
    for (auto it = characters.begin(); it != characters.end(); ++it) {
        if (ends.find(*it) == ends.npos) continue;
        const auto at = static_cast<size_t>(it.Position() - text.data());
        pieces.emplace_back(text.substr(from, at - from));
        // A separator can be longer than one byte: for U+3001 at offset 1 the next piece begins at
        // 4.
        from = at + it.ByteLength();
    }
    pieces.emplace_back(text.substr(from));
    return pieces;
}

std::vector<std::string> SplitClean(std::string_view text, std::string_view separators) {
    std::vector<std::string> pieces = SplitAny(text, separators);
    for (std::string& piece : pieces) piece = Trim(piece);
    // Has to come after trimming, which is what empties the pieces of mere white space.
    std::erase(pieces, "");
    return pieces;
}

std::vector<std::string> Lines(std::string_view text) {
    std::vector<std::string> lines;
    // An empty text has no lines. "a\r\n\nb" gives "a", "" and "b".
    while (!text.empty()) {
        const size_t end = text.find_first_of("\r\n");
        lines.emplace_back(text.substr(0, end));
        if (end == text.npos) break;
        text.remove_prefix(end + (text.substr(end, 2) == "\r\n" ? 2 : 1));
    }
    return lines;
}

std::string Join(const std::vector<std::string>& pieces, std::string_view separator) {
    std::string text;
    for (size_t i = 0; i < pieces.size(); ++i) {
        if (i > 0) text += separator;
        text += pieces[i];
    }
    return text;
}

bool IsValid(std::string_view text) {
    const char* at = text.data();
    const char* const end = at + text.size();
    while (at != end) {
        // Most of what we read is ASCII: eight bytes at a time.
        uint64_t eight;
        // The mask tests the top bit of all eight bytes at once, in any byte order; memcpy allows
        // an unaligned place. If a bit is set, one character is decoded and the next eight bytes
        // are tried from there.
        if (end - at >= 8 && (std::memcpy(&eight, at, 8), (eight & 0x8080808080808080u) == 0)) {
            at += 8;
            continue;
        }
        bool sound;
        Next(at, end, sound);
        if (!sound) return false;
    }
    return true;
}

std::string Repair(std::string text) {
    // Goes first, because a byte-order mark is valid UTF-8 and would pass the check below.
    if (text.starts_with(ByteOrderMark)) text.erase(0, ByteOrderMark.size());
    if (IsValid(text)) return text;
    return MapCharacters(text, [](char32_t c) { return c; });
}

}  // namespace Text
