#pragma once
#include <array>

#include "save/run/Ability.h"

// The step beyond the three branches, which each kind of ability names for itself.
inline constexpr size_t Ultimate = AbilityModel::Ultimate;

// What an ability has become: asked with one of its branches, or with `Ultimate`.
using Evolutions = std::array<bool, Ultimate + 1>;
