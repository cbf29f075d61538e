#include "ui/battle/hud/UIDistanceHubElite.h"

#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Tuning.h"

namespace {
// Returns the fraction of a movement after which a point leaves an area along one axis. The distances to the sides are
// signed.
float GetExitFraction(float movement, float distanceToLowerSide, float distanceToUpperSide) {
    if (movement == 0) return std::numeric_limits<float>::max();
    return (movement > 0 ? distanceToUpperSide : distanceToLowerSide) / movement;
}

bool IsOccupied(Point position, const std::vector<Rect>& occupiedAreas) {
    constexpr float tolerance = .5f;  // pixels
    return std::ranges::any_of(occupiedAreas,
                               [position](const Rect& area) { return area.Inset(tolerance).Contains(position); });
}

// Returns the positions on the border at which the sides of the occupied areas cross it.
std::vector<Point> GetBorderPositionsBeside(const std::vector<Rect>& occupiedAreas, const Rect& borderRect) {
    constexpr float tolerance = .5f;  // pixels
    std::vector<Point> positions;
    for (const Rect& area : occupiedAreas) {
        for (float x : {area.X, area.MaxX()})
            for (float y : {borderRect.Y, borderRect.MaxY()}) positions.push_back({x, y});
        for (float y : {area.Y, area.MaxY()})
            for (float x : {borderRect.X, borderRect.MaxX()}) positions.push_back({x, y});
    }
    std::erase_if(positions, [&](Point position) { return !borderRect.Inset(-tolerance).Contains(position); });
    return positions;
}

// Whether any part of the fighter is on the screen.
bool IsFighterOnScreen(const Human& fighter) {
    constexpr float fighterRadius = .8f;  // world units
    return Camera::GetCurrent()->GetVisibleArea().Inset(-fighterRadius).Contains(fighter.Position());
}
}  // namespace

Point UIDistanceItem::GetLineExitPoint(const Rect& area, Point start, Point end) {
    start = area.ClosestPoint(start);
    const Vec line = end - start;
    const float exitFractionX = GetExitFraction(line.X, area.X - start.X, area.MaxX() - start.X);
    const float exitFractionY = GetExitFraction(line.Y, area.Y - start.Y, area.MaxY() - start.Y);
    return start + line * std::min({exitFractionX, exitFractionY, 1.f});
}

Point UIDistanceItem::FindFreeBorderPosition(Point position, const Rect& borderRect, Point center) const {
    const std::vector<Rect> occupiedAreas = GetAreasOfEarlierSiblings(center);
    if (!IsOccupied(position, occupiedAreas)) return position;
    std::vector<Point> candidates = GetBorderPositionsBeside(occupiedAreas, borderRect);
    std::erase_if(candidates, [&](Point candidate) { return IsOccupied(candidate, occupiedAreas); });
    if (candidates.empty()) return position;
    // Prefers positions near the marker's previous position, so that markers do not keep swapping places.
    const Point previousPosition = shownPosition.value_or(position);
    auto getDetour = [&](Point candidate) {
        return Distance(candidate, position) + Distance(candidate, previousPosition);
    };
    return std::ranges::min(candidates, {}, getDetour);
}

std::vector<Rect> UIDistanceItem::GetAreasOfEarlierSiblings(Point center) const {
    constexpr float markerRadius = 70;  // pixels
    std::vector<Rect> areas;
    for (auto& sibling : Owner().Parent()->Children()) {
        if (sibling.get() == &Owner()) break;
        const Vec offset{sibling->Position.X, -sibling->Position.Y};
        const Rect bounds = Rect::FromCenter(center + offset, sibling->GetComponent<Box>()->GetLayoutSize());
        if (sibling->IsSelfActive() && !bounds.IsEmpty()) areas.push_back(bounds.Inset(-markerRadius));
    }
    return areas;
}

void UIDistanceItem::PointAt(const Human& target) {
    const Point playerPosition = Player::S()->Position(), targetPosition = target.Position();
    const float meters = SquaredDistance(playerPosition, targetPosition) / Constant::RatioDistance2Player;
    const bool isShown = !IsFighterOnScreen(target) && meters > Tuning().VisiableDistance && !target.IsDead();
    Owner().SetActive(isShown);
    if (!isShown) return;
    txtDistance->SetText(std::to_string(int(meters)) + "m");
    arrow->Rotation = (targetPosition - playerPosition).AngleDegrees();
    PlaceAtScreenBorder(playerPosition, targetPosition);
}

// Moves the marker to the position at which the line from the player to the target leaves the screen.
void UIDistanceItem::PlaceAtScreenBorder(Point playerPosition, Point targetPosition) {
    constexpr float margin = 92;  // pixels from a marker's center to the edges of the free area
    const Camera& camera = *Camera::GetCurrent();
    const Box& hub = *Owner().Parent()->GetComponent<Box>();
    const Rect screenArea{0, 0, Screen::Size().X, Screen::Size().Y};
    const Rect freeArea = Padding{hub.Left, hub.Top, hub.Right, hub.Bottom}.GetInnerArea(screenArea);
    const Rect border = freeArea.Intersection(camera.GetViewport()).Inset(margin);
    const Transform worldToScreen = camera.GetWorldToScreenTransform();
    const Point exitPoint =
        GetLineExitPoint(border, worldToScreen.Apply(playerPosition), worldToScreen.Apply(targetPosition));
    shownPosition = FindFreeBorderPosition(exitPoint, border, freeArea.Center());
    Box& markerBox = *GetComponent<Box>();
    markerBox.X = shownPosition->X - freeArea.Center().X;
    markerBox.Y = shownPosition->Y - freeArea.Center().Y;
}

void UIDistanceHubElite::OnWake() {
    Listen(On::WarningEnemy, &UIDistanceHubElite::OnEnemyWarning);
    Listen(On::SpawnBoss, &UIDistanceHubElite::AddEnemyMarker);
}

void UIDistanceHubElite::OnEnemyWarning(Object* object) {
    if (!object) return;
    if (auto* enemy = object->GetComponent<Enemy>()) AddEnemyMarker(*enemy);
}

void UIDistanceHubElite::AddEnemyMarker(Enemy& enemy) {
    auto* item = Pool::Spawn<UIDistanceItem>(*itemPrb, Owner());
    item->imgIcon->SetPicture("AvatarEnemy/" + std::to_string(enemy.Entity->Id));
    items.push_back({&enemy, item});
}

bool UIDistanceHubElite::Marker::HasLivingTarget() const { return Target && !Target->IsDead(); }

void UIDistanceHubElite::LateUpdate() {
    for (const Marker& marker : items) {
        if (marker.HasLivingTarget()) marker.Item->PointAt(*marker.Target);
        else Pool::Release(marker.Item->Owner());
    }
    std::erase_if(items, [](const Marker& marker) { return !marker.HasLivingTarget(); });
}

COMPONENT(UIDistanceItem);
COMPONENT(UIDistanceHubElite);
