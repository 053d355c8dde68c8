// JSON both ways. A plain record lists its members once, and that one list both writes and reads it:
//
//     struct Entry { std::string Key; int Count = 0; };
//     template <class V> void Fields(V& v, Entry& e) { v("key", e.Key); v("count", e.Count); }
//
//     std::string text = Json::Write(entry);      // {"key":"apple","count":3}
//     Json::Read(text, entry, &error);            // false, with the reason, when the text is no JSON
//
// Written texts are compact, with the members in the order of the list. When reading, a member that is missing, null
// or of another kind keeps the value that the record had, nested records too; numbers out of range stop at the end of
// the range. Unknown members are ignored, unless the record has JsonMembers by the name of UnknownMembers: then they are
// kept, and written behind the others. Members may be flags, numbers, enumerations (as numbers), texts, records,
// std::optional and std::shared_ptr (null when absent), lists, sets, std::array and OrderedMap<std::string, …>.
//
// JsonWriter writes a text piece by piece; JsonDocument and JsonValue look into a text of any form.
#pragma once

#include <array>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <memory>
#include <optional>
#include <ranges>
#include <set>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "Engine/Base/OrderedMap.h"

using JsonMembers = std::vector<std::pair<std::string, std::string>>;  // names, and their values as JSON

class JsonWriter {
public:
    explicit JsonWriter(size_t expectedSize = 0) { _buffer.resize(expectedSize); }

    JsonWriter& BeginObject() { return Open('{'); }
    JsonWriter& EndObject() { return Close('}'); }
    JsonWriter& BeginArray() { return Open('['); }
    JsonWriter& EndArray() { return Close(']'); }

    JsonWriter& Key(std::string_view name);
    JsonWriter& Null() { return Raw("null"); }
    JsonWriter& Bool(bool value) { return Raw(value ? "true" : "false"); }
    JsonWriter& Integer(int64_t value);
    // The shortest text that reads back as the same value; infinities and NaN have none and become null.
    JsonWriter& Float(float value);
    JsonWriter& Double(double value);
    // Damaged UTF-8 is repaired on the way.
    JsonWriter& String(std::string_view text);
    // A finished piece of JSON, taken over as it stands.
    JsonWriter& Raw(std::string_view json);

    // Anything that a record's member may be.
    template <class T>
    JsonWriter& Value(const T& value);
    template <class T>
    JsonWriter& Member(std::string_view name, const T& value) {
        return Key(name).Value(value);
    }
    JsonWriter& Members(const JsonMembers& members);

    std::string_view Text() const { return {_buffer.data(), _size}; }
    std::string Take() {
        _buffer.resize(std::exchange(_size, 0));
        return std::move(_buffer);
    }

private:
    JsonWriter& Open(char bracket);
    JsonWriter& Close(char bracket);
    // The place for the next piece, with room for so many bytes and a comma when one is due.
    char* Begin(size_t bytes);
    void End(const char* end) { _size = static_cast<size_t>(end - _buffer.data()); }
    template <class Number>
    JsonWriter& Digits(Number value);

    std::string _buffer;  // longer than the text, so that the many small pieces of a save need no allocation each
    size_t _size = 0;
    bool _needsComma = false;
};

// A value in a JsonDocument. One that is missing counts as null, and so does everything that is looked up in it. Valid
// as long as the document lives.
class JsonValue {
public:
    JsonValue() = default;

    // Present and not null.
    explicit operator bool() const { return !IsNull(); }
    bool IsNull() const;
    bool IsObject() const;
    bool IsArray() const;
    bool IsText() const;
    bool IsNumber() const;
    bool IsBool() const;

    // The value, or the stand-in when it is of another kind.
    bool AsBool(bool otherwise = false) const;
    int AsInt(int otherwise = 0) const;
    int64_t AsLong(int64_t otherwise = 0) const;
    float AsFloat(float otherwise = 0.0f) const;
    double AsDouble(double otherwise = 0.0) const;
    std::string_view AsText(std::string_view otherwise = {}) const;
    std::string ToJson() const;

    // Members of an object by name; elements of an array, and members of an object in their order, by number.
    JsonValue operator[](std::string_view name) const;
    JsonValue At(size_t index) const;
    std::string_view NameAt(size_t index) const;
    size_t Count() const;

    // for (JsonValue element : value) …
    class Iterator {
    public:
        Iterator(const JsonValue& parent, size_t index) : _parent(parent), _index(index) {}
        JsonValue operator*() const { return _parent.At(_index); }
        Iterator& operator++() {
            ++_index;
            return *this;
        }
        bool operator==(const Iterator& other) const { return _index == other._index; }

    private:
        const JsonValue& _parent;
        size_t _index;
    };
    Iterator begin() const { return {*this, 0}; }
    Iterator end() const { return {*this, Count()}; }

private:
    friend class JsonDocument;
    friend class JsonFieldReader;
    explicit JsonValue(const void* node) : _node(node) {}
    // Like operator[], but looks first where the member is expected, and moves that place behind it.
    JsonValue Find(std::string_view name, size_t& expectedAt) const;

    const void* _node = nullptr;
};

// A text that was read. Nesting deeper than 64 levels, damaged UTF-8 and anything after the end are errors.
class JsonDocument {
public:
    // Reads as false, with the reason, when the text is no JSON.
    static JsonDocument Parse(std::string_view text, std::string* error = nullptr);

    explicit operator bool() const { return _content != nullptr; }
    JsonValue Root() const&;
    JsonValue Root() const&& = delete;  // the document would be gone before its value

private:
    struct Content;
    std::shared_ptr<const Content> _content;
};

// The two visitors of a record's list of members.
class JsonFieldWriter {
public:
    explicit JsonFieldWriter(JsonWriter& writer) : _writer(writer) {}
    template <class T>
    void operator()(std::string_view name, const T& member) {
        _writer.Member(name, member);
    }

private:
    JsonWriter& _writer;
};

class JsonFieldReader {
public:
    explicit JsonFieldReader(JsonValue object) : _object(object) {}
    template <class T>
    void operator()(std::string_view name, T& member) {
        Read(_object.Find(name, _expectedAt), member);
    }
    template <class T>
    static void Read(JsonValue from, T& to);

private:
    JsonValue _object;
    size_t _expectedAt = 0;
};

namespace Json {

template <class T>
std::string Write(const T& value, size_t expectedSize = 0) {
    JsonWriter writer(expectedSize);
    writer.Value(value);
    return writer.Take();
}

// Members that the text doesn't have keep their values; a text that is no JSON changes nothing.
template <class T>
bool Read(std::string_view text, T& value, std::string* error = nullptr) {
    const JsonDocument document = JsonDocument::Parse(text, error);
    if (!document) return false;
    JsonFieldReader::Read(document.Root(), value);
    return true;
}

template <class T>
concept Record = requires(JsonFieldReader& visitor, T& record) {
    Fields(visitor, record);
};

// Visits a record's members for their names.
struct NameCollector {
    std::set<std::string, std::less<>> names;
    template <class T>
    void operator()(std::string_view name, const T&) {
        names.emplace(name);
    }
};
template <class T>
JsonMembers UnknownMembersOf(JsonValue object) {
    static const auto s_known = [] {
        NameCollector collector;
        T record;
        Fields(collector, record);
        return std::move(collector.names);
    }();
    JsonMembers unknown;
    for (size_t i = 0; i < object.Count(); ++i) {
        if (!s_known.contains(object.NameAt(i))) unknown.emplace_back(object.NameAt(i), object.At(i).ToJson());
    }
    return unknown;
}

template <class T>
inline constexpr bool IsOptional = false;
template <class T>
inline constexpr bool IsOptional<std::optional<T>> = true;
template <class T>
inline constexpr bool IsShared = false;
template <class T>
inline constexpr bool IsShared<std::shared_ptr<T>> = true;
template <class T>
inline constexpr bool IsFixedArray = false;
template <class T, size_t N>
inline constexpr bool IsFixedArray<std::array<T, N>> = true;
template <class T>
inline constexpr bool IsTextMap = false;
template <class T, class Hash>
inline constexpr bool IsTextMap<OrderedMap<std::string, T, Hash>> = true;
template <class T>
inline constexpr bool IsUnknown = false;

}  // namespace Json

template <class T>
JsonWriter& JsonWriter::Value(const T& value) {
    if constexpr (std::is_same_v<T, JsonValue>) {
        static_assert(Json::IsUnknown<T>, "read the value first");
    } else if constexpr (std::is_same_v<T, bool>) {
        Bool(value);
    } else if constexpr (std::is_enum_v<T> || std::is_integral_v<T>) {
        Integer(static_cast<int64_t>(value));
    } else if constexpr (std::is_same_v<T, float>) {
        Float(value);
    } else if constexpr (std::is_floating_point_v<T>) {
        Double(value);
    } else if constexpr (std::is_convertible_v<const T&, std::string_view>) {
        String(value);
    } else if constexpr (Json::IsOptional<T> || Json::IsShared<T>) {
        if (value) Value(*value);
        else Null();
    } else if constexpr (Json::IsTextMap<T>) {
        BeginObject();
        for (const auto& [key, member] : value) Member(key, member);
        EndObject();
    } else if constexpr (Json::Record<T>) {
        BeginObject();
        JsonFieldWriter fields(*this);
        Fields(fields, const_cast<T&>(value));  // the one list serves reading too; writing changes nothing
        if constexpr (requires { value.UnknownMembers; }) Members(value.UnknownMembers);
        EndObject();
    } else if constexpr (std::ranges::range<const T>) {
        BeginArray();
        for (const auto& element : value) Value(element);
        EndArray();
    } else {
        static_assert(Json::IsUnknown<T>, "this type has no list of members: write its Fields(v, record)");
    }
    return *this;
}

template <class T>
void JsonFieldReader::Read(JsonValue from, T& to) {
    if constexpr (std::is_same_v<T, bool>) {
        to = from.AsBool(to);
    } else if constexpr (std::is_enum_v<T>) {
        auto number = static_cast<std::underlying_type_t<T>>(to);
        Read(from, number);
        to = static_cast<T>(number);
    } else if constexpr (std::is_integral_v<T>) {
        if (!from.IsNumber()) return;
        const int64_t number = from.AsLong();
        if (std::cmp_less(number, std::numeric_limits<T>::min())) to = std::numeric_limits<T>::min();
        else if (std::cmp_greater(number, std::numeric_limits<T>::max())) to = std::numeric_limits<T>::max();
        else to = static_cast<T>(number);
    } else if constexpr (std::is_same_v<T, float>) {
        to = from.AsFloat(to);
    } else if constexpr (std::is_same_v<T, double>) {
        to = from.AsDouble(to);
    } else if constexpr (std::is_same_v<T, std::string>) {
        if (from.IsText()) to = from.AsText();
    } else if constexpr (Json::IsOptional<T>) {
        if (!from) return;
        if (!to) to.emplace();
        Read(from, *to);
    } else if constexpr (Json::IsShared<T>) {
        if (!from) return;
        to = std::make_shared<typename T::element_type>();
        Read(from, *to);
    } else if constexpr (Json::IsTextMap<T>) {
        if (!from.IsObject()) return;
        to.Clear();
        for (size_t i = 0; i < from.Count(); ++i) Read(from.At(i), to[from.NameAt(i)]);
    } else if constexpr (Json::Record<T>) {
        if (!from.IsObject()) return;
        JsonFieldReader fields(from);
        Fields(fields, to);
        if constexpr (requires { to.UnknownMembers; }) to.UnknownMembers = Json::UnknownMembersOf<T>(from);
    } else if constexpr (Json::IsFixedArray<T>) {
        for (size_t i = 0; i < to.size() && i < from.Count(); ++i) Read(from.At(i), to[i]);
    } else if constexpr (std::ranges::range<T>) {
        if (!from.IsArray()) return;
        to.clear();
        for (JsonValue element : from) {
            typename T::value_type value{};
            Read(element, value);
            to.insert(to.end(), std::move(value));
        }
    } else {
        static_assert(Json::IsUnknown<T>, "this type has no list of members: write its Fields(v, record)");
    }
}
