// A marker at the edge of the screen that points at a fighter outside of the screen. It shows the direction and the
// distance from the player. Markers do not cover each other or the panels of the HUD.
#include <ranges>

#include "battle/fighters/Player.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "ui/battle/hud/BorderPlacement.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

namespace {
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
    const Point exitPoint = BorderPlacement::GetLineExitPoint(border, worldToScreen.Apply(playerPosition),
                                                              worldToScreen.Apply(targetPosition));
    const Point previousPosition = shownPosition.value_or(exitPoint);
    MoveTo(BorderPlacement::FindFreePosition(exitPoint, previousPosition, border, GetAreasToAvoid()));
}

// Returns the areas that panels and other markers occupy. A marker avoids only the siblings before it, so that two
// markers do not both make room for each other.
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

void UIDistanceItem::MoveTo(Point positionOnScreen) {
    const Point parentCenter = GetParentArea().Center();
    Box& markerBox = *GetComponent<Box>();
    markerBox.X = positionOnScreen.X - parentCenter.X;
    markerBox.Y = positionOnScreen.Y - parentCenter.Y;
    shownPosition = positionOnScreen;
}

COMPONENT(UIDistanceItem);
