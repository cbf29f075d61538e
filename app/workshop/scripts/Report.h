#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

using LineSet = std::set<std::string>;
// The result of a forked process, as several sets of lines.
using Report = std::vector<LineSet>;

// Joins the lines into one text, with a line break after each line.
std::string JoinLines(const LineSet& lines);
// Runs `action` in a forked copy of the game and returns its result. See Script::RunInFork().
Report RunInForkedProcess(const std::function<Report()>& action);
