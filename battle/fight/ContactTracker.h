#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "engine/physics/Physics.h"

// Remembers which colliders an area touches, so that an attack can strike new targets between two regular strikes.
class ContactTracker {
public:
    // Returns the colliders that were not among the contacts of the previous call.
    std::vector<Collider*> FindNewContacts(std::vector<Collider*> contacts) {
        std::vector<Ref<Collider>> previous = std::exchange(previousContacts, {contacts.begin(), contacts.end()});
        std::erase_if(contacts, [&](Collider* collider) {
            return std::ranges::find(previous, collider, &Ref<Collider>::Get) != previous.end();
        });
        return contacts;
    }
    // Clears the stored contacts, so that the next call of FindNewContacts() returns all contacts.
    void Clear() { previousContacts.clear(); }

private:
    std::vector<Ref<Collider>> previousContacts;
};
