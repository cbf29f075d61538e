#include "ui/battle/hud/UIDistanceHubElite.h"

#include "battle/enemies/Enemy.h"
#include "battle/fighters/Player.h"
#include "engine/world/Pool.h"
#include "framework/Constant.h"
#include "panels/dialogs/UIWarning.h"
#include "save/Tuning.h"

namespace {
// How far one side of the border lies for a direction that turns away from it.
float Along(float degrees) {
    float away = std::abs(std::remainder(degrees, 360.f));
    return std::clamp((90 - away) / 90, -.5f, .5f);
}
}  // namespace

Vec UIDistanceItem::OnBorder(float degrees) { return {Along(degrees), Along(degrees - 90)}; }

void UIDistanceItem::PointAt(const Human& target, Vec area) {
    Vec way = target.Position() - Player::S()->Position();
    float meters = (way.X * way.X + way.Y * way.Y) / Constant::RatioDistance2Player;
    bool isFar = meters > Tuning().VisiableDistance && !target.IsDead();
    Owner().SetActive(isFar);
    if (!isFar) return;
    txtDistance->Set(std::to_string(int(meters)) + "m");
    float degrees = way.Degrees();
    arrow->Rotation = degrees;
    Vec place = OnBorder(degrees);
    Box& box = *Get<Box>();
    box.X = place.X * area.X;
    box.Y = -place.Y * area.Y;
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
    Vec area = Get<Box>()->Extent();
    std::erase_if(items, [&](const Marked& marked) {
        if (marked.Who && !marked.Who->IsDead()) {
            marked.Item->PointAt(*marked.Who, area);
            return false;
        }
        Pool::GiveBack(marked.Item->Owner());
        return true;
    });
}

COMPONENT(UIDistanceItem)
COMPONENT(UIDistanceHubElite)
