#pragma once
#include <array>

#include "save/run/Ability.h"

// What an ability has become: branches 0 to 2, and with the fourth its ultimate.
using Evolutions = std::array<bool, AbilityModel::Ultimate + 1>;

Evolutions EvolutionsOf(int abilityIndex);
