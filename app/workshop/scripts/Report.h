#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

// What a copy of the game tells of: some lists of lines.
using Lines = std::set<std::string>;
using Report = std::vector<Lines>;

// Each line with its end.
std::string Joined(const Lines& lines);
// Lets a copy of the game go on from here, as Script::InCopy does.
Report ReportOfCopy(const std::function<Report()>& deed);
