#pragma once
#include <algorithm>
#include <utility>
#include <vector>

#include "engine/physics/Physics.h"

// Whom a lasting attack touches, so that it can strike whoever comes into it between two of its beats.
class ContactTracker {
public:
    // Those of them who were not there when it was asked last.
    std::vector<Collider*> FindNewContacts(std::vector<Collider*> contacts) {
        std::vector<Ref<Collider>> before = std::exchange(previousContacts, {contacts.begin(), contacts.end()});
        std::erase_if(contacts,
                      [&](Collider* c) { return std::ranges::find(before, c, &Ref<Collider>::Get) != before.end(); });
        return contacts;
    }
    // A beat: all count as new again.
    void Clear() { previousContacts.clear(); }

private:
    std::vector<Ref<Collider>> previousContacts;
};
