// Decoys attract enemies that would otherwise attack the hero.
#include "battle/fighters/Hero.h"

void Hero::AddDecoy(Object& decoy) {
    std::erase_if(decoys, [](const Ref<Object>& previousDecoy) { return !previousDecoy; });
    decoys.push_back(&decoy);
}

// Distributes the attackers among the decoys. An attacker keeps its decoy until a decoy appears or disappears.
const Object& Hero::GetTargetFor(const Component& attacker) const {
    std::vector<const Object*> existingDecoys;
    for (const Object* decoy : decoys)
        if (decoy) existingDecoys.push_back(decoy);
    if (existingDecoys.empty()) return Owner();
    const size_t attackerId = GetObjectLifetime(attacker).Slot;  // does not change as long as the attacker exists
    return *existingDecoys[attackerId % existingDecoys.size()];
}
