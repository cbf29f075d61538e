#pragma once
#include <map>
#include <set>
#include <string>

// All that is kept of the player, one line for each member, and what he holds in a battle.
std::set<std::string> GetPossessions();
// The numbers among it, by their names.
std::map<std::string, double> GetAmounts();
