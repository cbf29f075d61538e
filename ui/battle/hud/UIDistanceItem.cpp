// Places a marker at the edge of the screen that points at a fighter beyond it.
#include <ranges>
#include "battle/fighters/Player.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

namespace {
// Returns the fraction of a movement after which a point leaves an area along one axis. The point starts inside the
// area, so `distanceToLowerSide` is negative or 0, and `distanceToUpperSide` is positive or 0.
float GetExitFraction(float movement, float distanceToLowerSide, float distanceToUpperSide) {
    if (movement == 0) return std::numeric_limits<float>::max();
    return (movement > 0 ? distanceToUpperSide : distanceToLowerSide) / movement;
}

bool IsOccupied(Point position, const std::vector<Rect>& occupiedAreas) {
    constexpr float tolerance = .5f;  // pixels
    return std::ranges::any_of(occupiedAreas,
                               [position](const Rect& area) { return area.Inset(tolerance).Contains(position); });
}

// Extends the edges of all `areas` to infinite lines, and returns the points where these lines cross `border`.
std::vector<Point> GetAlignedBorderPoints(const std::vector<Rect>& areas, const Rect& border) {
    constexpr float roundingTolerance = .5f;  // pixels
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
    auto isOutsideBorder = [&border](Point point) { return !border.Expanded(roundingTolerance).Contains(point); };
    std::erase_if(points, isOutsideBorder);
    return points;
}

// Returns the distance that a marker displays, in meters. Far targets appear even farther away, because the value is
// proportional to the squared distance.
float GetDisplayedDistance(Point start, Point end) {
    return SquaredDistance(start, end) / Constant::RatioDistance2Player;
}

// Whether any part of the fighter is on the screen.
bool IsFighterOnScreen(const Human& fighter) {
    constexpr float fighterRadius = .8f;  // world units
    return Camera::GetCurrent()->GetVisibleArea().Expanded(fighterRadius).Contains(fighter.Position());
}
}  // namespace

Point UIDistanceItem::GetLineExitPoint(const Rect& area, Point start, Point end) {
    start = area.ClosestPoint(start);
    const Vec line = end - start;
    const float exitFractionX = GetExitFraction(line.X, area.X - start.X, area.MaxX() - start.X);
    const float exitFractionY = GetExitFraction(line.Y, area.Y - start.Y, area.MaxY() - start.Y);
    return start + line * std::min({exitFractionX, exitFractionY, 1.f});
}

Point UIDistanceItem::FindFreeBorderPosition(Point position, const Rect& border) const {
    const std::vector<Rect> occupiedAreas = GetAreasToAvoid();
    if (!IsOccupied(position, occupiedAreas)) return position;
    // The nearest free position is a point where the border crosses the edge of an occupied area.
    std::vector<Point> candidates = GetAlignedBorderPoints(occupiedAreas, border);
    std::erase_if(candidates, [&](Point candidate) { return IsOccupied(candidate, occupiedAreas); });
    if (candidates.empty()) return position;
    // Prefers positions near the marker's previous position, so that markers do not keep swapping places.
    const Point previousPosition = shownPosition.value_or(position);
    auto getDetour = [&](Point candidate) {
        return Distance(candidate, position) + Distance(candidate, previousPosition);
    };
    return std::ranges::min(candidates, {}, getDetour);
}

std::vector<Rect> UIDistanceItem::GetAreasToAvoid() const {
    constexpr float markerRadius = 70;  // pixels
    const Point parentCenter = GetParentArea().Center();
    auto isOtherObject = [this](const auto& sibling) { return sibling.get() != &Owner(); };
    auto earlierSiblings = Owner().Parent()->Children() | std::views::take_while(isOtherObject);
    std::vector<Rect> areas;
    for (auto& sibling : earlierSiblings) {
        const Vec offsetOnScreen{sibling->Position.X, -sibling->Position.Y};  // the screen's y-axis points down
        const Vec size = sibling->GetComponent<Box>()->GetLayoutSize();
        const Rect bounds = Rect::FromCenter(parentCenter + offsetOnScreen, size);
        if (sibling->IsSelfActive() && !bounds.IsEmpty()) areas.push_back(bounds.Expanded(markerRadius));
    }
    return areas;
}

void UIDistanceItem::PointAt(const Human& target) {
    const Point playerPosition = GetPlayer()->Position(), targetPosition = target.Position();
    const float distance = GetDisplayedDistance(playerPosition, targetPosition);
    const float minDistance = Tuning().VisiableDistance;
    const bool isMarkerVisible = !IsFighterOnScreen(target) && distance > minDistance && !target.IsDead();
    Owner().SetActive(isMarkerVisible);
    if (!isMarkerVisible) return;
    txtDistance->SetText(std::to_string(int(distance)) + "m");
    arrow->Rotation = (targetPosition - playerPosition).AngleDegrees();
    PlaceAtScreenBorder(playerPosition, targetPosition);
}

Rect UIDistanceItem::GetParentArea() const {
    const Box& parentBox = *Owner().Parent()->GetComponent<Box>();
    const Padding distancesToScreenEdges{parentBox.Left, parentBox.Top, parentBox.Right, parentBox.Bottom};
    return distancesToScreenEdges.GetInnerArea({0, 0, Screen::Size().X, Screen::Size().Y});
}

// Moves the marker to the edge of the visible part of the battlefield, between the player and the target.
void UIDistanceItem::PlaceAtScreenBorder(Point playerPosition, Point targetPosition) {
    constexpr float margin = 92;  // pixels between a marker's center and the edge of the visible area
    const Camera& camera = *Camera::GetCurrent();
    const Rect border = GetParentArea().Intersection(camera.GetViewport()).Inset(margin);
    const Transform worldToScreen = camera.GetWorldToScreenTransform();
    const Point exitPoint =
        GetLineExitPoint(border, worldToScreen.Apply(playerPosition), worldToScreen.Apply(targetPosition));
    MoveTo(FindFreeBorderPosition(exitPoint, border));
}

void UIDistanceItem::MoveTo(Point positionOnScreen) {
    const Point parentCenter = GetParentArea().Center();
    Box& markerBox = *GetComponent<Box>();
    markerBox.X = positionOnScreen.X - parentCenter.X;
    markerBox.Y = positionOnScreen.Y - parentCenter.Y;
    shownPosition = positionOnScreen;
}

COMPONENT(UIDistanceItem);
