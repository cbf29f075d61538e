#include "engine/script/Script.h"

#include "battle/pets/Pet.h"
#include "engine/view/Puppet.h"
#include "engine/world/World.h"

// A condition with which test scripts check the player's pet.
namespace {
ScriptResult IsPlayingAnimation(ScriptWords& words) {
    std::string move = words.ReadNextText(), current = "no pet";
    if (auto* found = World::Find<Pet>()) current = found->sa->GetAnimationName();
    return {current == move, current};
}
const ScriptCondition pet("pet MOVE", "the pet is playing this animation: pet Skill", IsPlayingAnimation);
}  // namespace
