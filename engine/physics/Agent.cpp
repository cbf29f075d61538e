#include "engine/physics/Agent.h"

#include <map>
#include <queue>

#include "engine/base/Time.h"

COMPONENT(Agent)

void Agent::Update() {
    Point position = Owner().WorldPosition();
    float remaining = Speed * Time::Delta();
    while (!path.empty() && remaining > 0) {
        float cornerDistance = Distance(position, path.back());
        position = MoveTowards(position, path.back(), remaining);
        if (cornerDistance <= remaining) path.pop_back();
        remaining -= cornerDistance;
    }
    Owner().SetWorldPosition(position);
}

void Agent::WalkTo(Point goal) {
    Point start = Owner().WorldPosition();
    path = IsPathClear(start, goal) ? std::vector{goal} : FindPath(start, goal);
}

bool Agent::IsPathClear(Point from, Point to) const {
    return Physics::FindColliders(Shape{{from, to}, 2, Radius}, Avoids).empty();
}

// Returns the corners of a short path, last corner first. Searches a grid around `start` with A*. If the search takes
// too long or finds no path, the path ends at the visited cell that is nearest to `goal`.
std::vector<Point> Agent::FindPath(Point start, Point goal) const {
    constexpr float CellSize = .5f;
    constexpr size_t MaxCells = 4000;
    using Cell = std::pair<int, int>;
    struct Node {
        Cell Previous;
        float PathLength;
        bool IsVisited = false;
    };
    auto getPosition = [&](Cell cell) { return start + Vec{float(cell.first), float(cell.second)} * CellSize; };
    auto getGoalDistance = [&](Cell cell) { return Distance(getPosition(cell), goal); };

    constexpr Cell startCell{0, 0};
    std::map<Cell, Node> nodes{{startCell, {startCell, 0}}};
    std::priority_queue<std::pair<float, Cell>> open;  // negative estimated path length, so the shortest path is on top
    open.push({0, startCell});
    Cell nearest = startCell;
    while (!open.empty() && nodes.size() < MaxCells && getGoalDistance(nearest) > CellSize) {
        Cell cell = open.top().second;
        open.pop();
        Node& node = nodes[cell];
        if (node.IsVisited) continue;
        node.IsVisited = true;
        if (getGoalDistance(cell) < getGoalDistance(nearest)) nearest = cell;
        for (int dx = -1; dx <= 1; dx++)
            for (int dy = -1; dy <= 1; dy++) {
                Cell next{cell.first + dx, cell.second + dy};
                float length = node.PathLength + Distance(getPosition(cell), getPosition(next));
                auto known = nodes.find(next);
                bool isNew = known == nodes.end();
                if (isNew && !CanStandAt(getPosition(next))) continue;
                if (!isNew && known->second.PathLength <= length) continue;
                nodes[next] = {cell, length};
                open.push({-length - getGoalDistance(next), next});
            }
    }

    bool isGoalReachable = CanStandAt(goal) && IsPathClear(getPosition(nearest), goal);
    std::vector<Point> points{isGoalReachable ? goal : getPosition(nearest)};
    for (Cell cell = nearest; cell != startCell; cell = nodes[cell].Previous)
        points.push_back(getPosition(nodes[cell].Previous));
    // Keep only the corners of the path. Skip each point that the agent can pass in a straight line.
    std::vector<Point> corners{points[0]};
    for (size_t i = 1; i + 1 < points.size(); i++)
        if (!IsPathClear(corners.back(), points[i + 1])) corners.push_back(points[i]);
    return corners;
}
