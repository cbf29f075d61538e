#pragma once
#include <map>
#include <set>
#include <string>

// Returns text lines that describe the current scene, all members of the player's records, and the abilities in the
// current battle.
std::set<std::string> GetGameStateAsTextLines();
// Returns all numbers in the player's records. The keys are the paths of the numbers.
std::map<std::string, double> GetSavedNumbersByFieldPath();
