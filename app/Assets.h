#pragma once
#include <string>
#include <vector>

// Loads what screens, scenes and things are made of, and what they sound like. Faults go to the log.
void LoadAssets();

// Looks through all that the game loads and prints each mistake with file and line; `tables` may name another folder of
// tables. Returns what the program shall end with.
int CheckAssets(const std::vector<std::string>& tables);
