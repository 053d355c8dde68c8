#include "Engine/Scene/Ref.h"

namespace {
uint32_t s_lastId = 0;
}

Object::Object() : _id(++s_lastId) {}

Object::~Object() { MarkDestroyed(); }

void Object::MarkDestroyed() {
    _destroyed = true;
    // The record now belongs to the handles alone.
    if (_life) std::exchange(_life, nullptr)->object = nullptr;
}

detail::Life* detail::Hold(const Object* object) {
    if (!object || object->_destroyed) return nullptr;
    if (!object->_life) object->_life = new Life{const_cast<Object*>(object), 0};
    ++object->_life->handles;
    return object->_life;
}

void detail::Release(Life* life) {
    if (--life->handles > 0) return;
    if (life->object) life->object->_life = nullptr;
    delete life;
}
