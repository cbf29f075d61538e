#include "ui/battle/hud/UIDistanceHubElite.h"

#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "engine/base/Time.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Tuning.h"
#include "ui/battle/hud/Cover.h"

Point UIDistanceItem::LeavesAt(const Rect& area, Point from, Point to) {
    from = area.Nearest(from);
    Vec way = to - from;
    auto part = [](float way, float back, float ahead) {  // of the way, until one side is reached
        return way == 0 ? std::numeric_limits<float>::max() : (way > 0 ? ahead : back) / way;
    };
    float beside = part(way.X, area.X - from.X, area.Right() - from.X);
    float above = part(way.Y, area.Y - from.Y, area.Bottom() - from.Y);
    return from + way * std::min({beside, above, 1.f});
}

namespace {
// He is at a place that is always free, or where no panel happens to be.
bool IsSeen(const Human& who) {
    const Camera& camera = *Camera::S();
    return camera.Clear().Has(who.Position()) || (camera.Seen().Has(who.Position()) && !Cover::Hides(who));
}
}  // namespace

Point UIDistanceItem::BesideOthers(Point place, const Rect& area, float breadth) const {
    std::vector<Point> taken;
    for (auto& sibling : Owner().Parent()->Children()) {
        if (sibling.get() == &Owner()) break;
        if (const auto* other = sibling->Get<UIDistanceItem>(); other && sibling->IsOn())
            taken.push_back(other->stands);
    }
    // Where the rim is just far enough from one of them.
    std::vector<Point> places{place};
    for (Point other : taken)
        for (float aside : {-breadth, breadth}) {
            for (float y : {area.Y, area.Bottom()})
                if (std::abs(other.Y - y) < breadth) places.push_back({other.X + aside, y});
            for (float x : {area.X, area.Right()})
                if (std::abs(other.X - x) < breadth) places.push_back({x, other.Y + aside});
        }
    constexpr float slip = .01f;
    std::erase_if(places, [&](Point to) {
        auto isOnIt = [&](Point other) {
            return std::max(std::abs(to.X - other.X), std::abs(to.Y - other.Y)) < breadth - slip;
        };
        return !area.Inset(-slip).Has(to) || std::ranges::any_of(taken, isOnIt);
    });
    // It changes sides with its neighbour only when it has to.
    auto way = [&](Point to) { return Distance(to, place) + Distance(to, stands); };
    return places.empty() ? place : std::ranges::min(places, {}, way);
}

void UIDistanceItem::PointAt(const Human& target) {
    constexpr float room = 92, breadth = 130;  // pixels from its middle to whatever is beside it, and to the next one
    constexpr double glance = .3;  // so long he has to be in sight again, or it would blink as he passes behind panels
    const Camera& camera = *Camera::S();
    Point from = Player::S()->Position(), to = target.Position();
    float meters = SqrDistance(from, to) / Constant::RatioDistance2Player;
    if (!IsSeen(target)) hiddenAt = Time::Now();
    bool isHidden = Time::Now() - hiddenAt < glance;
    bool isFar = meters > Tuning().VisiableDistance && isHidden && !target.IsDead();
    bool isNew = isFar && !Owner().IsOn();
    Owner().SetActive(isFar);
    if (!isFar) return;
    txtDistance->Set(std::to_string(int(meters)) + "m");
    arrow->Rotation = (to - from).Degrees();

    Space screen = camera.OnScreen();
    Rect area = camera.Clear().Inset(room / screen.Zoom());
    Point leaves = LeavesAt(area, from, to);
    if (isNew) stands = leaves;
    stands = BesideOthers(leaves, area, breadth / screen.Zoom());
    Vec fromMiddle = screen.Out(stands) - (Point() + Screen::Size() / 2);
    Box& box = *Get<Box>();
    box.X = fromMiddle.X;
    box.Y = fromMiddle.Y;
}

void UIDistanceHubElite::OnWake() {
    Listen(On::WarningEnemy, &UIDistanceHubElite::OnWarningEnemy);
    Listen(On::SpawnBoss, &UIDistanceHubElite::Mark);
}

void UIDistanceHubElite::OnWarningEnemy(Object* what) {
    if (Enemy* enemy = what ? what->Get<Enemy>() : nullptr) Mark(*enemy);
}

void UIDistanceHubElite::Mark(Enemy& enemy) {
    auto* item = Pool::Spawn<UIDistanceItem>(*itemPrb, Owner());
    item->imgIcon->Set("AvatarEnemy/" + std::to_string(enemy.Entity->Id));
    items.push_back({&enemy, item});
}

void UIDistanceHubElite::LateUpdate() {
    std::erase_if(items, [&](const Marked& marked) {
        if (marked.Who && !marked.Who->IsDead()) {
            marked.Item->PointAt(*marked.Who);
            return false;
        }
        Pool::GiveBack(marked.Item->Owner());
        return true;
    });
}

COMPONENT(UIDistanceItem)
COMPONENT(UIDistanceHubElite)
