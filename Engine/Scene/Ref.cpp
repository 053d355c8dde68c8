/*
 * Numbers objects and gives each a Life record when a handle first asks for one. The record goes
 * when the object is destroyed and no handle is left, whichever happens last.
 */
#include "Engine/Scene/Ref.h"

namespace {
uint32_t s_lastId = 0;
}

Object::Object() : _id(++s_lastId) {}

Object::~Object() { MarkDestroyed(); }

void Object::MarkDestroyed() {
    _destroyed = true;
    // Null when no handle ever asked, or when the destructor follows an earlier call.
    if (!_life) return;
    // The record now belongs to the handles alone.
    detail::Life* life = std::exchange(_life, nullptr);
    life->object = nullptr;
    if (life->handles == 0) delete life;
}

detail::Life* detail::Hold(const Object* object) {
    if (!object || object->_destroyed) return nullptr;
    if (!object->_life) object->_life = new Life{const_cast<Object*>(object), 0};
    ++object->_life->handles;
    return object->_life;
}

void detail::Release(Life* life) {
    if (--life->handles == 0 && !life->object) delete life;
}
