// What scene objects and components have in common: an id that is never reused, and weak handles to them.
// Only the scene owns scene objects. Other code remembers one by a Ref, which reads as absent from the moment the
// object is destroyed.
#pragma once

#include <cstdint>
#include <type_traits>
#include <utility>

class Object;

namespace detail {

// Made for an object's first handle; goes with the object or, if that comes later, with the last handle. Handles are used
// on the main thread only.
struct Life {
    Object* object;
    uint32_t handles;
};
Life* Hold(const Object* object);  // null for null or destroyed objects
void Release(Life* life);

}  // namespace detail

class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    uint32_t Id() const { return _id; }              // positive, unique while the process runs
    bool IsDestroyed() const { return _destroyed; }  // true from the call of Destroy on

protected:
    void MarkDestroyed();  // from here on all handles read as absent

private:
    friend detail::Life* detail::Hold(const Object*);
    friend void detail::Release(detail::Life*);

    mutable detail::Life* _life = nullptr;
    uint32_t _id;
    bool _destroyed = false;
};

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : _target(target), _life(detail::Hold(AsObject(target))) {}
    Ref(T& target) : Ref(&target) {}
    // Headers that only name T copy handles, too.
    Ref(const Ref& other) : _target(other._target), _life(other._life ? detail::Hold(other._life->object) : nullptr) {}
    Ref(Ref&& other) noexcept
        : _target(std::exchange(other._target, nullptr)), _life(std::exchange(other._life, nullptr)) {}
    template <class U>
    requires(std::is_convertible_v<U*, T*> && !std::is_same_v<U, T>) Ref(const Ref<U>& other)
        : Ref(static_cast<T*>(other.Get())) {}
    ~Ref() {
        if (_life) detail::Release(_life);
    }
    Ref& operator=(Ref other) noexcept {
        std::swap(_target, other._target);
        std::swap(_life, other._life);
        return *this;
    }

    T* Get() const { return _life && _life->object ? _target : nullptr; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }

private:
    // Interfaces such as pointer handlers know nothing of Object; what implements them is one.
    static const Object* AsObject(T* target) {
        if constexpr (std::is_base_of_v<Object, T>) {
            return target;
        } else {
            return target ? dynamic_cast<const Object*>(target) : nullptr;
        }
    }

    T* _target = nullptr;
    detail::Life* _life = nullptr;
};

// Events skip a handler once the object that it belongs to is destroyed.
inline Ref<const Object> LifeOf(const Object* object) { return object; }
