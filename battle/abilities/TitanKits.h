#pragma once
#include "content/battle/Ability.h"

// What is left to a hero while he is the titan: most heroes' own abilities, larger and some of them stronger.
namespace TitanKits {
// Whether it goes on acting while all other abilities rest.
bool GoesOn(AbilityType kind);
// How large a titan makes what would be of the usual size.
float Size(AbilityType kind, float usual);
// Times its damage; 1 for most.
float DamageFactor(AbilityType kind);
}  // namespace TitanKits
