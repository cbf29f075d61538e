#include "ui/battle/hud/BorderPlacement.h"

namespace {
constexpr float Tolerance = .5f;  // pixels; for points on the edge of an area

// Returns the fraction of a movement after which a point leaves an area along one axis. The point starts inside the
// area, so `distanceToLowerSide` is negative or 0, and `distanceToUpperSide` is positive or 0.
float GetExitFraction(float movement, float distanceToLowerSide, float distanceToUpperSide) {
    if (movement == 0) return std::numeric_limits<float>::max();
    return (movement > 0 ? distanceToUpperSide : distanceToLowerSide) / movement;
}

bool IsOccupied(Point position, const std::vector<Rect>& occupiedAreas) {
    return std::ranges::any_of(occupiedAreas,
                               [position](const Rect& area) { return area.Inset(Tolerance).Contains(position); });
}

// Extends the edges of all `areas` to infinite lines, and returns the points where these lines cross `border`.
std::vector<Point> GetCrossingPoints(const std::vector<Rect>& areas, const Rect& border) {
    std::vector<Point> points;
    for (const Rect& area : areas) {
        for (float x : {area.X, area.MaxX()}) {
            points.push_back({x, border.Y});
            points.push_back({x, border.MaxY()});
        }
        for (float y : {area.Y, area.MaxY()}) {
            points.push_back({border.X, y});
            points.push_back({border.MaxX(), y});
        }
    }
    std::erase_if(points, [&border](Point point) { return !border.Expanded(Tolerance).Contains(point); });
    return points;
}
}  // namespace

Point BorderPlacement::GetLineExitPoint(const Rect& area, Point start, Point target) {
    start = area.ClosestPoint(start);
    const Vec line = target - start;
    const float exitFractionX = GetExitFraction(line.X, area.X - start.X, area.MaxX() - start.X);
    const float exitFractionY = GetExitFraction(line.Y, area.Y - start.Y, area.MaxY() - start.Y);
    return start + line * std::min(exitFractionX, exitFractionY);
}

Point BorderPlacement::FindFreePosition(Point position, Point previousPosition, const Rect& border,
                                        const std::vector<Rect>& occupiedAreas) {
    if (!IsOccupied(position, occupiedAreas)) return position;
    // The nearest free position is a point where the border crosses the edge of an occupied area.
    std::vector<Point> candidates = GetCrossingPoints(occupiedAreas, border);
    std::erase_if(candidates, [&](Point candidate) { return IsOccupied(candidate, occupiedAreas); });
    if (candidates.empty()) return position;
    auto getDetour = [&](Point candidate) {
        return Distance(candidate, position) + Distance(candidate, previousPosition);
    };
    return std::ranges::min(candidates, {}, getDetour);
}
