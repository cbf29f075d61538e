#pragma once
#include <string>
#include <vector>

// Measures each ability at each stage in a battle of ten seconds against enemies that do not die. Prints the hits,
// damage per second and effects, and draws a sheet in build/gallery. An empty list of types selects all abilities.
// Returns the program's exit code.
int MeasureAbilities(const std::vector<std::string>& types = {});
