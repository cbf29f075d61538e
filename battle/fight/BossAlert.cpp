#include "battle/fight/BossAlert.h"

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "engine/view/Camera.h"

COMPONENT(BossAlert)

namespace {
// The camera leaves whom it follows until the hold is given back.
Hold LookAt(Object& who) {
    Camera& camera = *Camera::S();
    Hold back([camera = Ref<Camera>(camera), before = std::exchange(camera.Targets, {})] {
        if (camera) camera->Targets = before;
    });
    camera.Follow(who);
    return back;
}
}  // namespace

void BossAlert::OnWake() {
    Listen(On::SpawnBoss, &BossAlert::OnSpawnBoss);
    Listen(On::HideAlert, &BossAlert::OnHideAlert);
}

void BossAlert::OnSpawnBoss(Enemy& boss) { Run(presenting, Present(&boss)); }

void BossAlert::OnHideAlert() { presenting.Kill(); }

Routine BossAlert::Present(Ref<Enemy> boss) {
    Hold pause = BattleRules::S().Pause();
    Hold shelter = Player::S()->Shelter();
    Hold rooted = Player::S()->Rooted.Take();
    Hold look = LookAt(boss->Owner());
    co_await Until([boss] { return !boss || boss->IsDead(); });
}
