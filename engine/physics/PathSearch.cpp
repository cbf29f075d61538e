// Finds a path around obstacles with the A* algorithm, on a grid of square cells.
#include "engine/physics/PathSearch.h"

#include <compare>
#include <map>
#include <queue>

namespace {
class PathSearch {
public:
    PathSearch(const Agent& agent, Point start, Point goal) : agent(agent), start(start), goal(goal) {
        nodes[StartCell] = {.Previous = StartCell, .PathLength = 0};
        openCells.push({.EstimatedPathLength = 0, .Position = StartCell});
    }

    // Returns the centers of all cells on the path, last cell first. If the search takes too long or finds no path, the
    // path ends at the visited cell that is nearest to the goal.
    std::vector<Point> FindReversedPath() {
        while (!openCells.empty() && nodes.size() < MaxCells && GetGoalDistance(cellNearestToGoal) > CellSize)
            VisitNextCell();
        std::vector<Point> reversedPath{GetCenter(cellNearestToGoal)};
        for (Cell cell = cellNearestToGoal; cell != StartCell; cell = nodes[cell].Previous)
            reversedPath.push_back(GetCenter(nodes[cell].Previous));
        return reversedPath;
    }

private:
    struct Cell {
        int Column, Row;
        auto operator<=>(const Cell&) const = default;
    };
    static constexpr Cell StartCell{0, 0};
    static constexpr float CellSize = .5f;
    static constexpr size_t MaxCells = 4000;
    struct Node {
        Cell Previous;
        float PathLength;
        bool IsVisited = false;
    };
    struct OpenCell {
        float EstimatedPathLength;  // length of the path from the start over this cell to the goal
        Cell Position;

        // A cell with a longer path counts as smaller, because std::priority_queue returns the largest item first.
        bool operator<(const OpenCell& other) const {
            if (EstimatedPathLength != other.EstimatedPathLength)
                return EstimatedPathLength > other.EstimatedPathLength;
            return Position < other.Position;
        }
    };

    Point GetCenter(Cell cell) const { return start + Vec{float(cell.Column), float(cell.Row)} * CellSize; }
    float GetGoalDistance(Cell cell) const { return Distance(GetCenter(cell), goal); }

    // Visits the cell with the shortest estimated path.
    void VisitNextCell() {
        const Cell cell = openCells.top().Position;
        openCells.pop();
        Node& node = nodes[cell];
        if (node.IsVisited) return;
        node.IsVisited = true;
        if (GetGoalDistance(cell) < GetGoalDistance(cellNearestToGoal)) cellNearestToGoal = cell;
        constexpr Cell neighborOffsets[] = {{-1, -1}, {-1, 0}, {-1, 1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}};
        for (const Cell& offset : neighborOffsets)
            OpenNeighbor(cell, node.PathLength, {cell.Column + offset.Column, cell.Row + offset.Row});
    }

    // Extends the path from `cell` to `neighbor` if this is the shortest known path to `neighbor`.
    void OpenNeighbor(Cell cell, float cellPathLength, Cell neighbor) {
        const float pathLength = cellPathLength + Distance(GetCenter(cell), GetCenter(neighbor));
        auto knownNode = nodes.find(neighbor);
        const bool isKnown = knownNode != nodes.end();
        const bool isShortestPath = !isKnown || pathLength < knownNode->second.PathLength;
        const bool isFree = isKnown || agent.CanStandAt(GetCenter(neighbor));
        if (!isShortestPath || !isFree) return;
        nodes[neighbor] = {.Previous = cell, .PathLength = pathLength};
        openCells.push({.EstimatedPathLength = pathLength + GetGoalDistance(neighbor), .Position = neighbor});
    }

    const Agent& agent;
    const Point start, goal;
    Cell cellNearestToGoal = StartCell;       // the visited cell that is nearest to the goal
    std::map<Cell, Node> nodes;               // all cells to which the search has found a path
    std::priority_queue<OpenCell> openCells;  // cells that wait to be visited
};
}  // namespace

std::vector<Point> FindReversedPath(const Agent& agent, Point start, Point goal) {
    return PathSearch(agent, start, goal).FindReversedPath();
}
