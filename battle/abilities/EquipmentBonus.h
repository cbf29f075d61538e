#pragma once
#include "content/battle/Ability.h"

// Returns by how much the player's equipped items improve one attribute of an ability; .2 = 20 %. The table
// `EquipmentAbilityBonusTable` defines which attribute of each ability can be improved.
float GetEquipmentBonus(int abilityIndex, AbilityUp attribute);
