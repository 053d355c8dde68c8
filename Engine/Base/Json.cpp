/*
 * Turns JSON text into a tree of nodes and values back into text. On the way in, the document
 * copies the text, lets RapidJSON decode it inside that copy and passes the parser's events
 * through a builder that checks them before they become nodes. A JsonValue is then only a pointer
 * to such a node, null when something is missing, so lookups can be chained without checks in
 * between. On the way out, the writer's pieces go through Begin, which makes room and places the
 * comma, and the length advances only once a piece is finished.
 */
#include "Engine/Base/Json.h"

#include <rapidjson/document.h>
#include <rapidjson/error/en.h>
#include <rapidjson/reader.h>

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>
#include <limits>

#include "Engine/Base/Text.h"

namespace {

using Node = rapidjson::Value;

constexpr int DeepestNesting = 64;
constexpr size_t LongestCharacter = 4;  // bytes

const Node& NodeOf(const void* node) { return *static_cast<const Node*>(node); }

// Hands the parser's events on to the document. Reads the numbers itself, because the parser aborts on some and gets
// others wrong, and stops when the nesting gets so deep that walking it could exhaust the stack.
class Builder {
public:
    explicit Builder(rapidjson::Document& document) : _document(document) {}
    const char* Problem() const { return _problem; }

    // Tries a whole number first and takes it only if every character was used. "12" becomes an
    // Int64, "1.5" stops at the point and is read as a double, and so is "9223372036854775808",
    // one more than an int64_t holds. "1e999" fits neither and ends the parse.
    bool RawNumber(const char* text, unsigned length, bool) {
        const char* const end = text + length;
        int64_t whole = 0;
        if (const auto [at, failure] = std::from_chars(text, end, whole); at == end && failure == std::errc()) {
            return _document.Int64(whole);
        }
        double value = 0.0;
        const auto [at, failure] = std::from_chars(text, end, value);
        return failure == std::errc() ? _document.Double(value) : Fail("A number is out of range.");
    }

    bool Null() { return _document.Null(); }
    bool Bool(bool value) { return _document.Bool(value); }
    // Returning false makes the parser stop, so a text that fails the check never reaches the
    // document.
    bool String(const char* text, unsigned length, bool copy) {
        return IsWhole(text, length) && _document.String(text, length, copy);
    }
    bool Key(const char* text, unsigned length, bool copy) {
        return IsWhole(text, length) && _document.Key(text, length, copy);
    }
    bool StartObject() { return GoDeeper() && _document.StartObject(); }
    bool EndObject(unsigned count) { return --_depth, _document.EndObject(count); }
    bool StartArray() { return GoDeeper() && _document.StartArray(); }
    bool EndArray(unsigned count) { return --_depth, _document.EndArray(count); }

    // Never called, since RawNumber takes all numbers, but the parser needs them to compile.
    bool Int(int) { return false; }
    bool Uint(unsigned) { return false; }
    bool Int64(int64_t) { return false; }
    bool Uint64(uint64_t) { return false; }
    bool Double(double) { return false; }

private:
    // The depth is counted before the document sees the bracket: level 64 still passes, level 65
    // fails.
    bool GoDeeper() { return ++_depth <= DeepestNesting || Fail("Nested too deeply."); }
    // The parser accepts half of a surrogate pair when it is written as an escape ("\ud83d"). In UTF-8 all of those
    // begin with the byte 0xED.
    bool IsWhole(const char* text, unsigned length) {
        // Whole characters from U+D000 to U+D7FF begin with 0xED too, so finding that byte only
        // calls for the full check. Texts without it skip that check.
        return !std::memchr(text, 0xED, length) || Text::IsValid({text, length}) || Fail("Half a character.");
    }
    bool Fail(const char* problem) { return _problem = problem, false; }

    rapidjson::Document& _document;
    const char* _problem = nullptr;
    int _depth = 0;
};

char* Escape(char c, char* at) {
    constexpr char Hex[] = "0123456789abcdef";
    *at++ = '\\';
    switch (c) {
        case '"':
        case '\\': *at++ = c; return at;
        case '\n': *at++ = 'n'; return at;
        case '\r': *at++ = 'r'; return at;
        case '\t': *at++ = 't'; return at;
    }
    for (char digit : {'u', '0', '0', Hex[c >> 4], Hex[c & 15]}) *at++ = digit;
    return at;
}

}  // namespace

// --- Writing ---

char* JsonWriter::Begin(size_t bytes) {
    // The extra byte is for the comma. Growing may move the buffer, so the returned pointer holds
    // only until the next Begin, and the piece counts only after End has been called with the
    // place behind it.
    if (_size + bytes + 1 > _buffer.size()) _buffer.resize(std::max(_buffer.size() * 2, _size + bytes + 64));
    char* at = _buffer.data() + _size;
    if (_needsComma) *at++ = ',';
    _needsComma = true;
    return at;
}

JsonWriter& JsonWriter::Open(char bracket) {
    char* const at = Begin(1);
    *at = bracket;
    End(at + 1);
    _needsComma = false;
    return *this;
}

// No comma may stand before a closing bracket, but one is due after it, because the closed object
// or array is itself a finished value. Open clears the flag, so it has to be set again afterwards.
JsonWriter& JsonWriter::Close(char bracket) {
    _needsComma = false;
    Open(bracket);
    _needsComma = true;
    return *this;
}

JsonWriter& JsonWriter::Key(std::string_view name) {
    String(name);
    _buffer[_size++] = ':';  // String has reserved a byte for it
    _needsComma = false;
    return *this;
}

template <class Number>
JsonWriter& JsonWriter::Digits(Number value) {
    constexpr size_t Longest = 32;
    char* const at = Begin(Longest);
    // The longest int64_t takes 20 characters and the longest shortest-form double 24, so to_chars
    // cannot run out of room here.
    End(std::to_chars(at, at + Longest, value).ptr);
    return *this;
}

JsonWriter& JsonWriter::Integer(int64_t value) { return Digits(value); }
JsonWriter& JsonWriter::Float(float value) { return std::isfinite(value) ? Digits(value) : Null(); }
JsonWriter& JsonWriter::Double(double value) { return std::isfinite(value) ? Digits(value) : Null(); }

JsonWriter& JsonWriter::String(std::string_view text) {
    // Room for the worst case is reserved at once, so the loop needs no checks. The 3 covers two
    // quotes and the colon that Key may add.
    constexpr size_t LongestEscape = 6;
    const bool hadComma = _needsComma;
    char* at = Begin(text.size() * LongestEscape + 3);
    *at++ = '"';
    // Collects the bits of all bytes. It stays below 0x80 when the text is pure ASCII, which then
    // needs no UTF-8 check.
    unsigned char all = 0;
    for (char c : text) {
        const auto byte = static_cast<unsigned char>(c);
        all |= byte;
        if (byte >= 0x20 && c != '"' && c != '\\') *at++ = c;
        else at = Escape(c, at);
    }
    if (all >= 0x80 && !Text::IsValid(text)) {
        // Nothing written so far counts, since End has not run; only the comma flag must be put
        // back. The second call ends only if IsValid accepts what Repair returns.
        _needsComma = hadComma;  // writes the text again from its start, repaired
        return String(Text::Repair(std::string(text)));
    }
    *at++ = '"';
    End(at);
    return *this;
}

JsonWriter& JsonWriter::Raw(std::string_view json) {
    char* const at = Begin(json.size());
    End(std::copy(json.begin(), json.end(), at));
    return *this;
}

JsonWriter& JsonWriter::Members(const JsonMembers& members) {
    for (const auto& [name, value] : members) Key(name).Raw(value);
    return *this;
}

// --- Reading ---

struct JsonDocument::Content {
    std::string Text;  // the nodes' texts lie in here
    rapidjson::Document Document;
};

JsonDocument JsonDocument::Parse(std::string_view text, std::string* error) {
    if (text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    auto content = std::make_shared<Content>();
    // The parser reads a whole character before it checks for the end of the text, so some zeros follow the text.
    content->Text = std::string(text).append(LongestCharacter, '\0');

    // Parsing in place overwrites the text with its decoded form, and the nodes point into it.
    // Content therefore stays at one heap address and is handed on by its pointer, never copied.
    rapidjson::InsituStringStream stream(content->Text.data());
    rapidjson::Reader reader;
    Builder builder(content->Document);
    const auto parse = [&](rapidjson::Document&) {
        constexpr unsigned Flags =
            rapidjson::kParseInsituFlag | rapidjson::kParseValidateEncodingFlag | rapidjson::kParseNumbersAsStringsFlag;
        return !reader.Parse<Flags>(stream, builder).IsError();
    };
    // Populate takes the root over only if the parse succeeded. The lambda can ignore its argument
    // because the builder already feeds this same document.
    content->Document.Populate(parse);

    // The builder's reason goes first: when it stops the parse, the reader knows only that it was
    // terminated.
    const char* problem = builder.Problem();
    if (!problem && reader.HasParseError()) problem = rapidjson::GetParseError_En(reader.GetParseErrorCode());
    // The parser takes a zero byte for the end. With "1", a zero and "2" it stops at 1 while the
    // size is 3.
    if (!problem && stream.Tell() != text.size()) problem = "A zero byte ends the text.";

    JsonDocument document;
    if (!problem) document._content = std::move(content);
    else if (error) *error = std::string(problem) + " (at byte " + std::to_string(stream.Tell()) + ")";
    return document;
}

JsonValue JsonDocument::Root() const& { return JsonValue(_content ? &_content->Document : nullptr); }

bool JsonValue::IsNull() const { return !_node || NodeOf(_node).IsNull(); }
bool JsonValue::IsObject() const { return _node && NodeOf(_node).IsObject(); }
bool JsonValue::IsArray() const { return _node && NodeOf(_node).IsArray(); }
bool JsonValue::IsText() const { return _node && NodeOf(_node).IsString(); }
bool JsonValue::IsNumber() const { return _node && NodeOf(_node).IsNumber(); }
bool JsonValue::IsBool() const { return _node && NodeOf(_node).IsBool(); }

bool JsonValue::AsBool(bool otherwise) const { return IsBool() ? NodeOf(_node).GetBool() : otherwise; }

int JsonValue::AsInt(int otherwise) const {
    constexpr int64_t Lowest = std::numeric_limits<int>::min(), Highest = std::numeric_limits<int>::max();
    return static_cast<int>(std::clamp(AsLong(otherwise), Lowest, Highest));
}

int64_t JsonValue::AsLong(int64_t otherwise) const {
    if (!IsNumber()) return otherwise;
    const Node& node = NodeOf(_node);
    if (node.IsInt64()) return node.GetInt64();

    // Too large for a whole number, or written with a point or an exponent.
    const double value = node.GetDouble();
    // The largest int64_t has no exact double, so the limit is 2^63 itself. Casting a double
    // beyond the range would be undefined; within it the cast cuts towards zero, 2.9 to 2.
    if (value >= 0x1p63) return std::numeric_limits<int64_t>::max();
    if (value <= -0x1p63) return std::numeric_limits<int64_t>::min();
    return static_cast<int64_t>(value);
}

float JsonValue::AsFloat(float otherwise) const {
    if (!IsNumber()) return otherwise;
    constexpr double Highest = std::numeric_limits<float>::max();
    return static_cast<float>(std::clamp(NodeOf(_node).GetDouble(), -Highest, Highest));
}

double JsonValue::AsDouble(double otherwise) const { return IsNumber() ? NodeOf(_node).GetDouble() : otherwise; }

std::string_view JsonValue::AsText(std::string_view otherwise) const {
    return IsText() ? std::string_view(NodeOf(_node).GetString(), NodeOf(_node).GetStringLength()) : otherwise;
}

std::string JsonValue::ToJson() const {
    JsonWriter out;
    const auto write = [&out](const auto& self, const JsonValue& value) -> void {
        if (value.IsObject()) {
            out.BeginObject();
            // The comma operator writes the key before the value is visited. The lambda receives
            // itself as an argument because it cannot name itself.
            for (size_t i = 0; i < value.Count(); ++i) self(self, (out.Key(value.NameAt(i)), value.At(i)));
            out.EndObject();
        } else if (value.IsArray()) {
            out.BeginArray();
            for (const JsonValue element : value) self(self, element);
            out.EndArray();
        } else if (value.IsText()) {
            out.String(value.AsText());
        } else if (value.IsBool()) {
            out.Bool(value.AsBool());
        } else if (value.IsNumber()) {
            // Whole numbers stay whole, since a double would lose digits above 2^53.
            if (NodeOf(value._node).IsInt64()) out.Integer(value.AsLong());
            else out.Double(value.AsDouble());
        } else {
            out.Null();
        }
    };
    write(write, *this);
    return out.Take();
}

JsonValue JsonValue::operator[](std::string_view name) const {
    size_t expectedAt = 0;
    return Find(name, expectedAt);
}

// Reading members in the order they were written costs one comparison each. With a, b, c and the
// place at 1, "b" is found at once and the place becomes 2; asking for "a" then searches from the
// front and sets it to 1. A missing name leaves the place alone.
JsonValue JsonValue::Find(std::string_view name, size_t& expectedAt) const {
    const size_t count = IsObject() ? Count() : 0;
    if (expectedAt < count && NameAt(expectedAt) == name) return At(expectedAt++);
    for (size_t i = 0; i < count; ++i) {
        if (NameAt(i) != name) continue;
        expectedAt = i + 1;
        return At(i);
    }
    return {};
}

JsonValue JsonValue::At(size_t index) const {
    // Count is 0 for anything but arrays and objects, so this also turns away missing values
    // before the node is touched.
    if (index >= Count()) return {};
    const Node& node = NodeOf(_node);
    const auto i = static_cast<unsigned>(index);
    return JsonValue(node.IsArray() ? &node[i] : &(node.MemberBegin() + i)->value);
}

std::string_view JsonValue::NameAt(size_t index) const {
    if (!IsObject() || index >= Count()) return {};
    const Node& name = (NodeOf(_node).MemberBegin() + static_cast<std::ptrdiff_t>(index))->name;
    return {name.GetString(), name.GetStringLength()};
}

size_t JsonValue::Count() const {
    if (IsArray()) return NodeOf(_node).Size();
    return IsObject() ? NodeOf(_node).MemberCount() : 0;
}
