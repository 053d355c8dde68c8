/*
 * Compares the pairs that touch now with those kept from the last step, and tells the trigger's
 * components about exits first, then entries, then stays. Find collects the current pairs, while
 * SwitchedOff and Holds account for callbacks that change colliders in the middle of an update.
 * Pairs are identified and sorted by the ids of both colliders, so the order of callbacks does not
 * depend on the grid.
 */
#include "Engine/Physics/Contacts.h"

#include <algorithm>

#include "Engine/Physics/ColliderGrid.h"
#include "Engine/Physics/PhysicsBody.h"
#include "Engine/Scene/SceneNode.h"
#include "Engine/Scene/World.h"

Contacts& Contacts::Instance() {
    static Contacts s_contacts;
    return s_contacts;
}

void Contacts::Update() {
    std::vector<Contact> entered = Find();
    std::vector<Contact> left, staying;
    for (const Contact& contact : _contacts) {
        const auto same = std::ranges::find(entered, contact.order, &Contact::order);
        const bool stays = same != entered.end() && !contact.broken;
        (stays ? staying : left).push_back(contact);
        // What remains in this list is new. A broken pair that touches again remains too, so it
        // gets its exit and a fresh entry in the same step.
        if (stays) entered.erase(same);
    }

    // The callbacks may switch off or destroy any collider. SwitchedOff then removes its contacts from the list, and
    // these get no further callback.
    _contacts = staying;
    for (const Contact& contact : left) Tell(contact, "OnTriggerExit", &Component::OnTriggerExit);
    for (const Contact& contact : entered) {
        if (!contact.trigger->IsActive() || !contact.guest->IsActive()) continue;
        // Listed before the callback, so that SwitchedOff finds the pair if the callback switches
        // off one of the two.
        _contacts.push_back(contact);
        Tell(contact, "OnTriggerEnter", &Component::OnTriggerEnter);
    }
    for (const Contact& contact : staying) {
        if (Holds(contact)) Tell(contact, "OnTriggerInside", &Component::OnTriggerInside);
    }
    std::ranges::sort(_contacts, {}, &Contact::order);
}

void Contacts::SwitchedOff(const Collider& collider) {
    std::erase_if(_contacts, [&](const Contact& contact) {
        // A trigger takes its pairs with it, without an exit. A guest that is merely switched off
        // leaves them marked as broken, and the next Update tells the exit.
        return contact.trigger == &collider || (contact.guest == &collider && collider.IsDestroyed());
    });
    for (Contact& contact : _contacts) contact.broken |= contact.guest == &collider;
}

std::vector<Contacts::Contact> Contacts::Find() {
    std::vector<Contact> found;
    for (SceneNode* node : Scene::TaggedNodes()) {
        const PhysicsBody* body = node->Get<PhysicsBody>();
        if (!body || !body->IsActive()) continue;
        for (Collider* guest : node->GetAll<Collider>()) {
            if (guest->IsTrigger() || !guest->IsActive()) continue;
            const Shape shape = guest->WorldShape();
            ColliderGrid::Instance().Near(shape.Box(), [&](Collider& other, const Shape& area) {
                if (!other.IsTrigger() || !area.GrownBy(shape).Touches(shape.center)) return;
                if (!other.Node().IsUnder(*node)) found.push_back({&other, guest, {other.Id(), guest->Id()}});
            });
        }
    }
    std::ranges::sort(found, {}, &Contact::order);
    return found;
}

bool Contacts::Holds(const Contact& contact) const {
    // The argument is a copy from before the callbacks, so its own broken flag may be out of date;
    // the pair in the list counts.
    const auto same = std::ranges::find(_contacts, contact.order, &Contact::order);
    return same != _contacts.end() && !same->broken && contact.trigger->IsActive() && contact.guest->IsActive();
}

void Contacts::Tell(const Contact& contact, const char* name, Moment moment) {
    // A switched-off guest passes, because its exit is still due; only a destroyed one is
    // withheld.
    if (!contact.trigger->IsActive() || contact.guest->IsDestroyed()) return;
    for (Component* component : contact.trigger->Node().GetAll<Component>()) {
        if (!World::IsReady(*component)) continue;
        World::Guard(*component, name, [&] { (component->*moment)(*contact.guest); });
    }
}
