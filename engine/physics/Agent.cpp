#include "engine/physics/Agent.h"

#include <map>
#include <queue>

#include "engine/base/Time.h"

COMPONENT(Agent);

void Agent::Update() {
    Point position = Owner().WorldPosition();
    float remainingDistance = Speed * Time::Delta();
    while (!path.empty() && remainingDistance > 0) {
        Point nextCorner = path.back();
        float cornerDistance = Distance(position, nextCorner);
        position = MoveTowards(position, nextCorner, remainingDistance);
        if (cornerDistance <= remainingDistance) path.pop_back();
        remainingDistance -= cornerDistance;
    }
    Owner().SetWorldPosition(position);
}

void Agent::WalkTo(Point goal) {
    Point start = Owner().WorldPosition();
    path = IsPathClear(start, goal) ? std::vector{goal} : FindPath(start, goal);
}

bool Agent::IsPathClear(Point from, Point to) const {
    const Shape path{.Corners = {from, to}, .CornerCount = 2, .Radius = Radius};
    return Physics::FindColliders(path, Avoids).empty();
}

namespace {
// Searches a path from `start` to `goal` on a grid, with the A* algorithm.
class PathSearch {
public:
    PathSearch(const Agent& agent, Point start, Point goal) : agent(agent), start(start), goal(goal) {
        nodes[StartCell] = {.Previous = StartCell, .PathLength = 0};
        openCells.push({0, StartCell});
    }

    // Returns the centers of all cells on the path, last cell first. If the search takes too long or finds no path, the
    // path ends at the visited cell that is nearest to the goal.
    std::vector<Point> FindPathBackwards() {
        while (!openCells.empty() && nodes.size() < MaxCells && GetGoalDistance(nearestCell) > CellSize)
            VisitNextCell();
        std::vector<Point> path{GetCenter(nearestCell)};
        for (Cell cell = nearestCell; cell != StartCell; cell = nodes[cell].Previous)
            path.push_back(GetCenter(nodes[cell].Previous));
        return path;
    }

private:
    using Cell = std::pair<int, int>;
    static constexpr Cell StartCell{0, 0};
    static constexpr float CellSize = .5f;
    static constexpr size_t MaxCells = 4000;
    struct Node {
        Cell Previous;
        float PathLength;
        bool IsVisited = false;
    };

    Point GetCenter(Cell cell) const { return start + Vec{float(cell.first), float(cell.second)} * CellSize; }
    float GetGoalDistance(Cell cell) const { return Distance(GetCenter(cell), goal); }

    // Visits the cell with the shortest estimated path.
    void VisitNextCell() {
        Cell cell = openCells.top().second;
        openCells.pop();
        Node& node = nodes[cell];
        if (node.IsVisited) return;
        node.IsVisited = true;
        if (GetGoalDistance(cell) < GetGoalDistance(nearestCell)) nearestCell = cell;
        for (int dx = -1; dx <= 1; dx++)
            for (int dy = -1; dy <= 1; dy++) OpenNeighbor(cell, node.PathLength, {cell.first + dx, cell.second + dy});
    }

    // Extends the path from `cell` to `neighbor` if this is the shortest known path to it.
    void OpenNeighbor(Cell cell, float cellPathLength, Cell neighbor) {
        float pathLength = cellPathLength + Distance(GetCenter(cell), GetCenter(neighbor));
        auto knownNode = nodes.find(neighbor);
        bool isKnown = knownNode != nodes.end();
        if (isKnown && knownNode->second.PathLength <= pathLength) return;
        if (!isKnown && !agent.CanStandAt(GetCenter(neighbor))) return;
        nodes[neighbor] = {.Previous = cell, .PathLength = pathLength};
        openCells.push({-pathLength - GetGoalDistance(neighbor), neighbor});
    }

    const Agent& agent;
    const Point start, goal;
    Cell nearestCell = StartCell;  // the visited cell that is nearest to the goal
    std::map<Cell, Node> nodes;
    // Cells with their negative estimated path length, so that the shortest path is on top.
    std::priority_queue<std::pair<float, Cell>> openCells;
};
}  // namespace

// Returns the corners of a short path, last corner first. If the goal cannot be reached, the path ends at the nearest
// point that the search has found.
std::vector<Point> Agent::FindPath(Point start, Point goal) const {
    std::vector<Point> points = PathSearch(*this, start, goal).FindPathBackwards();
    bool isGoalReachable = CanStandAt(goal) && IsPathClear(points[0], goal);
    if (isGoalReachable) points[0] = goal;
    // Keep only the corners of the path. Skip each point that the agent can pass in a straight line.
    std::vector<Point> corners{points[0]};
    for (size_t i = 1; i + 1 < points.size(); i++)
        if (!IsPathClear(corners.back(), points[i + 1])) corners.push_back(points[i]);
    return corners;
}
