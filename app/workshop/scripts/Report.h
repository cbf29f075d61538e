#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

// What a copy of the game tells of: some lists of lines.
using Connections = std::set<std::string>;
using Report = std::vector<Connections>;

// Each line with its end.
std::string Joined(const Connections& lines);
// Lets a copy of the game go on from here, as Script::RunInFork does.
Report ReportOfCopy(const std::function<Report()>& deed);
