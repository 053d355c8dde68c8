// Which bodies are in which triggers. Tells the trigger's node about the bodies of tagged nodes that come, stay and go.
// Private to Engine/Physics.
#pragma once

#include <cstdint>
#include <utility>
#include <vector>

class Collider;
class Component;

class Contacts {
public:
    static Contacts& Instance();

    void Update();                               // once per fixed step, after the moves
    void SwitchedOff(const Collider& collider);  // or about to be freed

private:
    struct Contact {
        Collider* trigger;
        Collider* guest;
        std::pair<uint32_t, uint32_t> order;  // by the trigger's age, then the guest's
        bool broken = false;                  // the guest was switched off since: an exit is due
    };
    using Moment = void (Component::*)(Collider&);

    static std::vector<Contact> Find();
    bool Holds(const Contact& contact) const;
    static void Tell(const Contact& contact, const char* name, Moment moment);

    std::vector<Contact> _contacts;
};
