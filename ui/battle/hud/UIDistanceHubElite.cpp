#include "ui/battle/hud/UIDistanceHubElite.h"

#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Tuning.h"

Point UIDistanceItem::GetExitPoint(const Rect& area, Point start, Point end) {
    start = area.ClosestPoint(start);
    Vec way = end - start;
    auto part = [](float way, float back, float ahead) {  // of the way, until one side is reached
        return way == 0 ? std::numeric_limits<float>::max() : (way > 0 ? ahead : back) / way;
    };
    float beside = part(way.X, area.X - start.X, area.MaxX() - start.X);
    float above = part(way.Y, area.Y - start.Y, area.MaxY() - start.Y);
    return start + way * std::min({beside, above, 1.f});
}

Point UIDistanceItem::FindFreeRimPosition(Point position, const Rect& rim, Point center) const {
    constexpr float room = 70, slip = .5f;
    std::vector<Rect> taken;  // there it would lie on one of them
    for (auto& sibling : Owner().Parent()->Children()) {
        if (sibling.get() == &Owner()) break;
        Vec away{sibling->Position.X, -sibling->Position.Y};
        Rect shown = Rect::FromCenter(center + away, sibling->Get<Box>()->GetLayoutSize());
        if (sibling->IsSelfActive() && !shown.IsEmpty()) taken.push_back(shown.Inset(-room));
    }
    auto isFree = [&](Point at) {
        return std::ranges::none_of(taken, [at](const Rect& other) { return other.Inset(slip).Contains(at); });
    };
    if (isFree(position)) return position;

    std::vector<Point> beside;
    for (const Rect& other : taken) {
        for (float x : {other.X, other.MaxX()})
            for (float y : {rim.Y, rim.MaxY()}) beside.push_back({x, y});
        for (float y : {other.Y, other.MaxY()})
            for (float x : {rim.X, rim.MaxX()}) beside.push_back({x, y});
    }
    std::erase_if(beside, [&](Point at) { return !rim.Inset(-slip).Contains(at) || !isFree(at); });
    // It changes sides with its neighbour only when it has to.
    auto way = [&](Point at) { return Distance(at, position) + Distance(at, shownPosition.value_or(position)); };
    return beside.empty() ? position : std::ranges::min(beside, {}, way);
}

void UIDistanceItem::PointAt(const Human& target) {
    constexpr float body = .8f;  // so far he reaches from his middle: he is seen until all of him is out
    constexpr float room = 92;   // pixels from a marker's middle to whatever is beside it
    const Camera& camera = *Camera::S();
    Point from = Player::S()->Position(), to = target.Position();
    float meters = SquaredDistance(from, to) / Constant::RatioDistance2Player;
    bool isSeen = camera.GetVisibleArea().Inset(-body).Contains(to);
    bool isMeant = !isSeen && meters > Tuning().VisiableDistance && !target.IsDead();
    Owner().SetActive(isMeant);
    if (!isMeant) return;
    txtDistance->SetText(std::to_string(int(meters)) + "m");
    arrow->Rotation = (to - from).AngleDegrees();

    const Box& hub = *Owner().Parent()->Get<Box>();
    Rect free =
        Padding{hub.Left, hub.Top, hub.Right, hub.Bottom}.GetInnerArea({0, 0, Screen::Size().X, Screen::Size().Y});
    Rect rim = free.Intersection(camera.GetViewport()).Inset(room);
    Transform screen = camera.GetWorldToScreen();
    shownPosition = FindFreeRimPosition(GetExitPoint(rim, screen.Apply(from), screen.Apply(to)), rim, free.Center());
    Box& box = *Get<Box>();
    box.X = shownPosition->X - free.Center().X;
    box.Y = shownPosition->Y - free.Center().Y;
}

void UIDistanceHubElite::OnWake() {
    Listen(On::WarningEnemy, &UIDistanceHubElite::OnWarningEnemy);
    Listen(On::SpawnBoss, &UIDistanceHubElite::AddMarker);
}

void UIDistanceHubElite::OnWarningEnemy(Object* what) {
    if (Enemy* enemy = what ? what->Get<Enemy>() : nullptr) AddMarker(*enemy);
}

void UIDistanceHubElite::AddMarker(Enemy& enemy) {
    auto* item = Pool::Spawn<UIDistanceItem>(*itemPrb, Owner());
    item->imgIcon->SetPicture("AvatarEnemy/" + std::to_string(enemy.Entity->Id));
    items.push_back({&enemy, item});
}

void UIDistanceHubElite::LateUpdate() {
    std::erase_if(items, [&](const Marker& marked) {
        if (marked.Target && !marked.Target->IsDead()) {
            marked.Item->PointAt(*marked.Target);
            return false;
        }
        Pool::Release(marked.Item->Owner());
        return true;
    });
}

COMPONENT(UIDistanceItem)
COMPONENT(UIDistanceHubElite)
