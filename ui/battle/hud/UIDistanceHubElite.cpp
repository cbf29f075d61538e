#include "ui/battle/hud/UIDistanceHubElite.h"

#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "engine/screen/Screen.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Tuning.h"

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
// Panels hide whoever is behind them; who is where the thumb rests is seen all the same.
bool IsSeen(Point there) {
    Rect seen = Camera::S()->Seen(), clear = Camera::S()->Clear();
    return seen.Has(there) && clear.Has({there.X, std::fmax(there.Y, clear.Y)});
}
}  // namespace

void UIDistanceItem::PointAt(const Human& target) {
    constexpr float room = 92;  // pixels from its middle to whatever is beside it
    const Camera& camera = *Camera::S();
    Point from = Player::S()->Position(), to = target.Position();
    float meters = SqrDistance(from, to) / Constant::RatioDistance2Player;
    bool isFar = meters > Tuning().VisiableDistance && !IsSeen(to) && !target.IsDead();
    Owner().SetActive(isFar);
    if (!isFar) return;
    txtDistance->Set(std::to_string(int(meters)) + "m");
    arrow->Rotation = (to - from).Degrees();

    Space screen = camera.OnScreen();
    Point place = screen.Out(LeavesAt(camera.Clear().Inset(room / screen.Zoom()), from, to));
    Vec fromMiddle = place - (Point() + Screen::Size() / 2);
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
