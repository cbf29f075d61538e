#pragma once
#include <string>
#include <vector>

// Lets a hero fight ten seconds with each ability, at each step of its growth, among enemies who bear everything.
// Prints how often he hit, his damage a second and what else befell them, and draws all of it on one sheet in
// build/gallery; of all abilities or of these kinds. Returns what the program shall end with.
int MeasureAbilities(const std::vector<std::string>& kinds = {});
