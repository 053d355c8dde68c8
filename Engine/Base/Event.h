// A list of handlers that a class calls when something has happened:
//
//     Event<int> GoldChanged;                           // in the class that raises it
//     player.GoldChanged.Add(this, &Hud::ShowGold);     // in a component: ends by itself when the component does
//     player.GoldChanged.Add([](int gold) { … });       // anywhere: lives until it is removed
//     GoldChanged(120);                                 // calls all handlers, in the order in which they were added
//
// A handler may add and remove handlers and raise the event again; the running raise goes on with those that were there
// when it began. The same handler may be there several times. A handler that throws is logged and the others still run.
#pragma once

#include <array>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <functional>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

// Returns what an event keeps to know whether a handler's owner still exists: it reads as false once the owner is gone.
// The scene overloads LifeOf for its components. Other owners count as existing for ever.
struct AlwaysThere {
    explicit operator bool() const { return true; }
};
inline AlwaysThere LifeOf(const void*) { return {}; }

// Names one subscription, so that exactly that one can be removed.
struct Subscription {
    uint64_t id = 0;
};

namespace detail {
uint64_t NextSubscription();
void LogFailedHandler(const std::type_info* ownerClass);  // inside a catch block
}  // namespace detail

template <class... Args>
class Event {
public:
    Event() = default;
    Event(const Event&) = delete;
    Event& operator=(const Event&) = delete;

    // A function or a lambda.
    template <std::invocable<Args...> Handler>
    Subscription Add(Handler handler) {
        return Append({.key = KeyOf(handler), .run = std::move(handler)});
    }
    // A member function or a lambda that is skipped once its owner is gone.
    template <class Owner, class Handler>
    Subscription Add(Owner* owner, Handler handler) {
        Entry entry{
            .owner = owner, .ownerClass = &typeid(Owner), .ownerLives = WatchLife(owner), .key = KeyOf(handler)};
        if constexpr (std::is_member_function_pointer_v<Handler>) {
            entry.run = [owner, handler](Args... args) { (owner->*handler)(args...); };
        } else {
            entry.run = std::move(handler);
        }
        return Append(std::move(entry));
    }

    // Removes the last of several equal handlers; false when there is none. A lambda needs its subscription to be
    // removed.
    bool Remove(Subscription subscription) {
        return RemoveLast([&](const Entry& entry) { return entry.id == subscription.id; });
    }
    template <class Result, class... Params>
    bool Remove(Result (*function)(Params...)) {
        return RemoveLast([&](const Entry& entry) { return !entry.owner && entry.key == KeyOf(function); });
    }
    template <class Owner, class Method>
    bool Remove(Owner* owner, Method method) {
        static_assert(std::is_member_function_pointer_v<Method>);
        return RemoveLast([&](const Entry& entry) { return entry.owner == owner && entry.key == KeyOf(method); });
    }
    // Everything that belongs to an owner.
    void RemoveAll(const void* owner) {
        while (RemoveLast([&](const Entry& entry) { return entry.owner == owner; })) {
        }
    }
    void Clear() { _entries = nullptr; }
    bool IsEmpty() const { return !_entries || _entries->empty(); }

    void operator()(Args... args) const {
        const std::shared_ptr<const List> entries = _entries;  // handlers may change the list, or destroy this event
        if (!entries) return;
        for (const Entry& entry : *entries) {
            if (entry.ownerLives && !entry.ownerLives()) continue;
            try {
                entry.run(args...);
            } catch (...) {
                detail::LogFailedHandler(entry.ownerClass);
            }
        }
    }

private:
    // Functions can be told apart, but not ordered or printed: their bytes serve as a key. Lambdas have none.
    using FunctionKey = std::array<unsigned char, 2 * sizeof(void*)>;
    struct Entry {
        uint64_t id = 0;
        const void* owner = nullptr;
        const std::type_info* ownerClass = nullptr;
        std::function<bool()> ownerLives;  // absent: the owner counts as existing for ever
        FunctionKey key{};
        std::function<void(Args...)> run;
    };
    using List = std::vector<Entry>;

    template <class Handler>
    static FunctionKey KeyOf(const Handler& handler) {
        FunctionKey key{};
        if constexpr (std::is_member_function_pointer_v<Handler> || std::is_pointer_v<Handler>) {
            static_assert(sizeof(handler) <= sizeof(FunctionKey));
            std::memcpy(key.data(), &handler, sizeof(handler));
        }
        return key;
    }
    template <class Owner>
    static std::function<bool()> WatchLife(Owner* owner) {
        auto life = LifeOf(owner);
        if constexpr (std::is_same_v<decltype(life), AlwaysThere>) {
            return nullptr;
        } else {
            return [life = std::move(life)] { return static_cast<bool>(life); };
        }
    }

    // The list to change: a copy while a raise is going through the old one.
    List& Changeable() {
        if (!_entries) _entries = std::make_shared<List>();
        if (_entries.use_count() > 1) _entries = std::make_shared<List>(*_entries);
        return *_entries;
    }
    Subscription Append(Entry added) {
        List& list = Changeable();
        // Handlers whose owners are gone are removed here, before the list has to grow.
        if (list.size() == list.capacity()) {
            std::erase_if(list, [](const Entry& entry) { return entry.ownerLives && !entry.ownerLives(); });
        }
        added.id = detail::NextSubscription();
        return {list.emplace_back(std::move(added)).id};
    }
    template <class Match>
    bool RemoveLast(Match match) {
        if (!_entries) return false;
        for (size_t i = _entries->size(); i-- > 0;) {
            if (!match((*_entries)[i])) continue;
            List& list = Changeable();
            list.erase(list.begin() + static_cast<std::ptrdiff_t>(i));
            return true;
        }
        return false;
    }

    std::shared_ptr<List> _entries;  // shared with every raise that is going through it: see Changeable
};
