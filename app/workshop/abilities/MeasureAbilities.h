#pragma once
#include <string>
#include <vector>

// Measures the abilities at several levels, each in a battle of ten seconds against enemies that do not die. Prints the
// hits, the damage and the effects, and saves pictures of the abilities in build/gallery. Measures all abilities if
// `abilityTypes` is empty. Returns the program's exit code.
int RunAbilityTestCommand(const std::vector<std::string>& abilityTypes = {});
