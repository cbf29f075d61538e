// Conditions of play scripts for pets.
#include "engine/script/Script.h"

#include "battle/pets/Pet.h"
#include "engine/view/Puppet.h"
#include "engine/world/World.h"

namespace {
ScriptResult IsDoing(ScriptWords& words) {
    std::string move = words.ReadText(), now = "no pet";
    if (auto* found = World::Find<Pet>()) now = found->sa->GetMove();
    return {now == move, now};
}
const ScriptCondition pet("pet MOVE", "the pet is playing this animation: pet Skill", IsDoing);
}  // namespace
