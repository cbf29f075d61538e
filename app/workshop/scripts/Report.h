#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

// What a copy of the game tells of: some lists of lines.
using LineSet = std::set<std::string>;
using Report = std::vector<LineSet>;

// Each line with its end.
std::string JoinLines(const LineSet& lines);
// Lets a copy of the game go on from here, as Script::RunInFork does.
Report RunInForkAndReport(const std::function<Report()>& action);
