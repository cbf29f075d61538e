#pragma once
#include <string>
#include <vector>

// Lets a hero fight ten seconds with each ability, at each step of its growth, among enemies who bear everything.
// Prints how often he hit, his damage a second, also to a boss alone, and what else befell them. Draws a sheet in
// build/gallery: all abilities, each as it begins and as it ends, or of these kinds every step, several moments in a
// row. Returns what the program shall end with.
int MeasureAbilities(const std::vector<std::string>& types = {});
