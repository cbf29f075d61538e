#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "engine/physics/Physics.h"

// Remembers which colliders an area touches, so that an attack can strike new targets between two regular strikes.
class ContactTracker {
public:
    // Returns the colliders that were not among the contacts of the previous call.
    std::vector<Collider*> FindNewContacts(std::vector<Collider*> currentContacts) {
        std::vector<Ref<Collider>> previous =
            std::exchange(previousContacts, {currentContacts.begin(), currentContacts.end()});
        std::erase_if(currentContacts, [&](Collider* collider) {
            return std::ranges::find(previous, collider, &Ref<Collider>::Get) != previous.end();
        });
        return currentContacts;
    }
    // Clears the stored contacts, so that the next call of FindNewContacts() returns all contacts.
    void Clear() { previousContacts.clear(); }

private:
    std::vector<Ref<Collider>> previousContacts;
};
