#include "ui/battle/hud/UIDistanceHubElite.h"

#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Tuning.h"

Point UIDistanceItem::GetLineExitPoint(const Rect& area, Point start, Point end) {
    // Returns the fraction of `movement` after which a point leaves the area along one axis.
    auto getFraction = [](float movement, float toLowerSide, float toUpperSide) {
        if (movement == 0) return std::numeric_limits<float>::max();
        return (movement > 0 ? toUpperSide : toLowerSide) / movement;
    };
    start = area.ClosestPoint(start);
    Vec movement = end - start;
    float fractionX = getFraction(movement.X, area.X - start.X, area.MaxX() - start.X);
    float fractionY = getFraction(movement.Y, area.Y - start.Y, area.MaxY() - start.Y);
    return start + movement * std::min({fractionX, fractionY, 1.f});
}

Point UIDistanceItem::FindFreeBorderPosition(Point position, const Rect& borderRect, Point center) const {
    constexpr float margin = 70, tolerance = .5f;
    std::vector<Rect> occupied;  // bounds of earlier siblings, enlarged by a margin
    for (auto& sibling : Owner().Parent()->Children()) {
        if (sibling.get() == &Owner()) break;
        Vec offset{sibling->Position.X, -sibling->Position.Y};
        Rect bounds = Rect::FromCenter(center + offset, sibling->GetComponent<Box>()->GetLayoutSize());
        if (sibling->IsSelfActive() && !bounds.IsEmpty()) occupied.push_back(bounds.Inset(-margin));
    }
    auto isFree = [&](Point point) {
        return std::ranges::none_of(occupied,
                                    [point](const Rect& other) { return other.Inset(tolerance).Contains(point); });
    };
    if (isFree(position)) return position;

    std::vector<Point> candidates;
    for (const Rect& other : occupied) {
        for (float x : {other.X, other.MaxX()})
            for (float y : {borderRect.Y, borderRect.MaxY()}) candidates.push_back({x, y});
        for (float y : {other.Y, other.MaxY()})
            for (float x : {borderRect.X, borderRect.MaxX()}) candidates.push_back({x, y});
    }
    std::erase_if(candidates,
                  [&](Point point) { return !borderRect.Inset(-tolerance).Contains(point) || !isFree(point); });
    // Prefers positions near the marker's previous position, so that markers do not keep swapping places.
    auto getDetour = [&](Point point) {
        return Distance(point, position) + Distance(point, shownPosition.value_or(position));
    };
    return candidates.empty() ? position : std::ranges::min(candidates, {}, getDetour);
}

void UIDistanceItem::PointAt(const Human& target) {
    // Radius of a fighter in world units. A fighter counts as visible while any part of it is on the screen.
    constexpr float fighterRadius = .8f;
    constexpr float margin = 92;  // pixels from a marker's center to the edges of the free area
    const Camera& camera = *Camera::GetCurrent();
    Point playerPosition = Player::S()->Position(), targetPosition = target.Position();
    float meters = SquaredDistance(playerPosition, targetPosition) / Constant::RatioDistance2Player;
    bool isVisible = camera.GetVisibleArea().Inset(-fighterRadius).Contains(targetPosition);
    bool isShown = !isVisible && meters > Tuning().VisiableDistance && !target.IsDead();
    Owner().SetActive(isShown);
    if (!isShown) return;
    txtDistance->SetText(std::to_string(int(meters)) + "m");
    arrow->Rotation = (targetPosition - playerPosition).AngleDegrees();

    const Box& hub = *Owner().Parent()->GetComponent<Box>();
    Rect freeArea =
        Padding{hub.Left, hub.Top, hub.Right, hub.Bottom}.GetInnerArea({0, 0, Screen::Size().X, Screen::Size().Y});
    Rect rim = freeArea.Intersection(camera.GetViewport()).Inset(margin);
    Transform screen = camera.GetWorldToScreenTransform();
    shownPosition = FindFreeBorderPosition(
        GetLineExitPoint(rim, screen.Apply(playerPosition), screen.Apply(targetPosition)), rim, freeArea.Center());
    Box& box = *GetComponent<Box>();
    box.X = shownPosition->X - freeArea.Center().X;
    box.Y = shownPosition->Y - freeArea.Center().Y;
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

void UIDistanceHubElite::LateUpdate() {
    std::erase_if(items, [&](const Marker& marker) {
        if (marker.Target && !marker.Target->IsDead()) {
            marker.Item->PointAt(*marker.Target);
            return false;
        }
        Pool::Release(marker.Item->Owner());
        return true;
    });
}

COMPONENT(UIDistanceItem)
COMPONENT(UIDistanceHubElite)
