#include "ui/battle/hud/UIDistanceHubElite.h"

#include "battle/enemies/Enemy.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"
#include "panels/dialogs/UIWarning.h"

void UIDistanceHubElite::OnWake() { Listen(On::WarningEnemy, &UIDistanceHubElite::OnDangerousEnemyAnnounced); }

void UIDistanceHubElite::OnDangerousEnemyAnnounced(Object* object) {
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

COMPONENT(UIDistanceHubElite);
