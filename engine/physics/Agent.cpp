#include "engine/physics/Agent.h"

#include "engine/base/Time.h"
#include "engine/physics/PathSearch.h"

COMPONENT(Agent);

void Agent::Update() {
    Point position = Owner().WorldPosition();
    float remainingDistance = Speed * Time::Delta();
    while (!reversedPath.empty() && remainingDistance > 0) {
        const Point nextCorner = reversedPath.back();
        const float cornerDistance = Distance(position, nextCorner);
        position = MoveTowards(position, nextCorner, remainingDistance);
        const bool hasReachedCorner = cornerDistance <= remainingDistance;
        if (hasReachedCorner) reversedPath.pop_back();
        remainingDistance -= cornerDistance;
    }
    Owner().SetWorldPosition(position);
}

void Agent::WalkTo(Point goal) {
    Point start = Owner().WorldPosition();
    reversedPath = IsPathClear(start, goal) ? std::vector{goal} : FindReversedPathCorners(start, goal);
}

bool Agent::IsPathClear(Point from, Point to) const {
    const Shape coveredArea{.Corners = {from, to}, .CornerCount = 2, .Radius = Radius};
    return Physics::FindColliders(coveredArea, Avoids).empty();
}

// Returns the corners of a short path, last corner first. The start is not a corner, because the agent already stands
// there. If the goal cannot be reached, the path ends at the nearest point that the search has found.
std::vector<Point> Agent::FindReversedPathCorners(Point start, Point goal) const {
    std::vector<Point> pointsFromGoalToStart = FindReversedPath(*this, start, goal);
    Point& pathEnd = pointsFromGoalToStart.front();
    const bool isGoalReachable = CanStandAt(goal) && IsPathClear(pathEnd, goal);
    if (isGoalReachable) pathEnd = goal;

    std::vector<Point> corners{pathEnd};
    const size_t startIndex = pointsFromGoalToStart.size() - 1;
    for (size_t i = 1; i < startIndex; i++) {
        const bool canSkipPoint = IsPathClear(corners.back(), pointsFromGoalToStart[i + 1]);
        if (!canSkipPoint) corners.push_back(pointsFromGoalToStart[i]);
    }
    return corners;
}
