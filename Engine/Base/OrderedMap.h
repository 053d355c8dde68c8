// A map that remembers the order in which its keys came: walking it gives the same order in every run, and what is
// saved from it keeps its place. Finding a key costs one hash look-up. References to values stay good until their
// entry is removed.
//
//     for (auto& [key, value] : map) …
#pragma once

#include <cstddef>
#include <functional>
#include <initializer_list>
#include <iterator>
#include <list>
#include <string>
#include <string_view>
#include <type_traits>
#include <unordered_set>
#include <utility>

// Hashes what the game uses as keys: numbers, enumerations, texts, and pairs of them.
struct KeyHash {
    template <class T>
    size_t operator()(const T& key) const {
        if constexpr (std::is_convertible_v<const T&, std::string_view>) return std::hash<std::string_view>{}(key);
        else return std::hash<T>{}(key);
    }
    template <class A, class B>
    size_t operator()(const std::pair<A, B>& key) const {
        return (*this)(key.first) * 0x9E3779B97F4A7C15u + (*this)(key.second);
    }
};

template <class Key, class Value, class Hash = KeyHash>
class OrderedMap {
    using List = std::list<std::pair<const Key, Value>>;

public:
    // Texts are looked up without making a std::string.
    using KeyView = std::conditional_t<std::is_same_v<Key, std::string>, std::string_view, const Key&>;
    using Iterator = typename List::iterator;
    using ConstIterator = typename List::const_iterator;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<std::pair<const Key, Value>> entries) {
        for (const auto& [key, value] : entries) Set(key, value);
    }
    OrderedMap(const OrderedMap& other) {
        for (const auto& [key, value] : other) Set(key, value);
    }
    OrderedMap(OrderedMap&& other) noexcept { Swap(other); }
    OrderedMap& operator=(OrderedMap other) noexcept {
        Swap(other);
        return *this;
    }

    // The value, or nullptr.
    Value* Find(KeyView key) {
        const auto place = _places.find(key);
        return place == _places.end() ? nullptr : &(*place)->second;
    }
    const Value* Find(KeyView key) const { return const_cast<OrderedMap*>(this)->Find(key); }
    // The value, or a stand-in.
    Value Get(KeyView key, Value otherwise = {}) const {
        const Value* value = Find(key);
        return value ? *value : std::move(otherwise);
    }
    bool Contains(KeyView key) const { return _places.find(key) != _places.end(); }

    // A new key comes last with a fresh value.
    Value& operator[](KeyView key) {
        if (Value* value = Find(key)) return *value;
        _entries.emplace_back(std::piecewise_construct, std::forward_as_tuple(key), std::forward_as_tuple());
        _places.insert(std::prev(_entries.end()));
        return _entries.back().second;
    }
    // A known key keeps its place.
    void Set(KeyView key, Value value) { (*this)[key] = std::move(value); }
    // False when the key was there already; its value stays.
    bool Add(KeyView key, Value value) {
        if (Contains(key)) return false;
        Set(key, std::move(value));
        return true;
    }

    bool Remove(KeyView key) {
        const auto place = _places.find(key);
        if (place == _places.end()) return false;
        const Iterator entry = *place;
        _places.erase(place);
        _entries.erase(entry);
        return true;
    }
    // Inside a loop: for (auto at = map.begin(); at != map.end();) at = gone ? map.Remove(at) : std::next(at);
    Iterator Remove(Iterator entry) {
        _places.erase(_places.find(entry->first));
        return _entries.erase(entry);
    }
    void Clear() {
        _places.clear();
        _entries.clear();
    }

    size_t Count() const { return _entries.size(); }
    bool IsEmpty() const { return _entries.empty(); }
    Iterator begin() { return _entries.begin(); }
    Iterator end() { return _entries.end(); }
    ConstIterator begin() const { return _entries.begin(); }
    ConstIterator end() const { return _entries.end(); }

private:
    // The index holds places in the list and finds them by key, so that each key is stored once.
    struct PlaceHash {
        using is_transparent = void;
        size_t operator()(Iterator entry) const { return Hash{}(entry->first); }
        size_t operator()(KeyView key) const { return Hash{}(key); }
    };
    struct PlaceEqual {
        using is_transparent = void;
        bool operator()(Iterator a, Iterator b) const { return a->first == b->first; }
        bool operator()(KeyView a, Iterator b) const { return a == b->first; }
        bool operator()(Iterator a, KeyView b) const { return a->first == b; }
    };

    void Swap(OrderedMap& other) noexcept {
        _entries.swap(other._entries);
        _places.swap(other._places);
    }

    List _entries;
    std::unordered_set<Iterator, PlaceHash, PlaceEqual> _places;
};
