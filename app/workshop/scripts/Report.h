#pragma once
#include <functional>
#include <set>
#include <string>
#include <vector>

// The result of a forked process, as several sets of lines.
using LineSet = std::set<std::string>;
using Report = std::vector<LineSet>;

// Joins the lines into one text, with a line break after each line.
std::string JoinLines(const LineSet& lines);
// Runs `action` in a forked copy of the game and returns its result. See Script::RunInFork().
Report RunInForkedProcess(const std::function<Report()>& action);
