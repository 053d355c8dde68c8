// A list of handlers that a class offers to everybody who wants to know:
//
//     Event<int> GoldChanged;                           // in the class that knows
//     player.GoldChanged.Add(this, &Hud::ShowGold);     // in a component: ends by itself when the component does
//     player.GoldChanged.Add([](int gold) { … });       // anywhere: lives until it is removed
//     GoldChanged(120);                                 // tells everybody, in the order in which they joined
//
// Handlers run over the list as it stood at the raise: they may add, remove and raise again. The same handler may be
// there several times. A handler that throws is logged and the others still run.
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

// What an event remembers of a handler's owner: something that reads as false once the owner is gone. An owner whose
// life nobody watches counts as there for ever. The scene overloads LifeOf for its components.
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

    // Of several equal ones the last goes; false when there is none. A lambda can only be named by its subscription.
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
        const std::shared_ptr<const List> entries = _entries;  // handlers may change the list, or end this event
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
        std::function<bool()> ownerLives;  // absent: for ever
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

    // The list, for a change: a copy when a raise is running over it.
    List& Changeable() {
        if (!_entries) _entries = std::make_shared<List>();
        if (_entries.use_count() > 1) _entries = std::make_shared<List>(*_entries);
        return *_entries;
    }
    Subscription Append(Entry added) {
        List& list = Changeable();
        // Those whose owners are gone leave whenever the list would have to grow.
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

    std::shared_ptr<List> _entries;  // a raise holds on to the list that it runs over: see Changeable
};
