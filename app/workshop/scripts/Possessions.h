#pragma once
#include <map>
#include <set>
#include <string>

// Returns everything that the player owns: one line for each member of the records, and the abilities of the current
// battle.
std::set<std::string> GetPossessions();
// Returns all numbers in the records, by their paths.
std::map<std::string, double> GetAmounts();
