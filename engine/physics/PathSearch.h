#pragma once
#include "engine/physics/Agent.h"

// Searches a path for the agent on a grid, with the A* algorithm. Returns points on the path, last point first. If the
// search takes too long or finds no path, the path ends at the visited point that is nearest to the goal.
std::vector<Point> FindReversedPath(const Agent& agent, Point start, Point goal);
