// A marker at the edge of the screen that points at a distant fighter. It shows the direction and the distance from the
// player. Markers do not cover each other or the panels of the HUD.
#include <ranges>

#include "battle/fighters/Player.h"
#include "engine/view/Camera.h"
#include "framework/Constant.h"
#include "save/Tuning.h"
#include "ui/battle/hud/BorderPlacement.h"
#include "ui/battle/hud/PositionOnScreen.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

namespace {
// Returns the number of meters that a marker displays. This is not the real distance: the number is proportional to the
// squared distance, so that it changes fast while a far target comes closer.
float GetDisplayedDistance(Point start, Point end) {
    return SquaredDistance(start, end) / Constant::RatioDistance2Player;
}
}  // namespace

void UIDistanceItem::PointAt(const Human& target) {
    const Point playerPosition = GetPlayer()->Position(), targetPosition = target.Position();
    const float distance = GetDisplayedDistance(playerPosition, targetPosition);
    const float minDistance = Tuning().VisiableDistance;  // in displayed meters
    const bool isMarkerVisible = distance > minDistance && !target.IsDead();
    Owner().SetActive(isMarkerVisible);
    if (!isMarkerVisible) return;
    txtDistance->SetText(std::to_string(int(distance)) + "m");
    arrow->Rotation = (targetPosition - playerPosition).AngleDegrees();
    PlaceAtScreenBorder(playerPosition, targetPosition);
}

// Moves the marker to the edge of the visible part of the battlefield, in the direction from the player to the target.
void UIDistanceItem::PlaceAtScreenBorder(Point playerPosition, Point targetPosition) {
    constexpr float margin = 92;  // pixels between a marker's center and the edge of the visible area
    const Camera& camera = *Camera::GetCurrent();
    const Rect areaWithoutHud = PositionOnScreen::GetParentArea(*Owner().Parent());
    const Rect border = areaWithoutHud.Intersection(camera.GetViewport()).Inset(margin);
    const Transform worldToScreen = camera.GetWorldToScreenTransform();
    const Point exitPoint = BorderPlacement::GetLineExitPoint(border, worldToScreen.Apply(playerPosition),
                                                              worldToScreen.Apply(targetPosition));
    const Point previousPosition = shownPosition.value_or(exitPoint);
    shownPosition = BorderPlacement::FindFreePosition(exitPoint, previousPosition, border, GetAreasToAvoid());
    PositionOnScreen::MoveTo(Owner(), *shownPosition);
}

// Returns the areas that panels and other markers occupy. A marker avoids only the siblings before it, so that two
// markers do not both make room for each other.
std::vector<Rect> UIDistanceItem::GetAreasToAvoid() const {
    constexpr float markerRadius = 70;  // pixels
    auto isOtherObject = [this](const auto& sibling) { return sibling.get() != &Owner(); };
    auto earlierSiblings = Owner().Parent()->Children() | std::views::take_while(isOtherObject);
    std::vector<Rect> areas;
    for (auto& sibling : earlierSiblings) {
        const Rect area = PositionOnScreen::GetArea(*sibling);
        if (sibling->IsSelfActive() && !area.IsEmpty()) areas.push_back(area.Expanded(markerRadius));
    }
    return areas;
}

COMPONENT(UIDistanceItem);
