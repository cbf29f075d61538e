#pragma once
#include <string>
#include <vector>

// Measures each stage of the abilities in a battle of ten seconds against enemies that do not die. Prints the hits,
// damage per second and effects, and draws a sheet in build/gallery.
// Measures all abilities if `types` is empty. Returns the program's exit code.
int MeasureAbilities(const std::vector<std::string>& types = {});
