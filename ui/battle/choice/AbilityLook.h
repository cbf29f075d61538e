#pragma once
#include "content/battle/Ability.h"

// How players see an ability.
namespace AbilityLook {

// The term of its name.
std::string Name(const AbilityEntity& a);
// Its picture. Ultimates have their own, which may depend on what was given up for them.
std::string Icon(const AbilityEntity& a);
std::string UltimateIcon(const AbilityEntity& a, const AbilityEntity* merged);
// Its picture as the player has it now.
std::string OwnedIcon(const AbilityEntity& a);
// What the next step brings: what it does at all, how much more, or its ultimate. It may say to which level it leads.
std::string NextStep(const AbilityEntity& a, const AbilityEntity* merged, bool namesLevel = false);

}  // namespace AbilityLook
