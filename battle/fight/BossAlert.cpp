#include "battle/fight/BossAlert.h"

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "engine/view/Camera.h"

COMPONENT(BossAlert)

void BossAlert::OnWake() {
    Listen(On::SpawnBoss, &BossAlert::OnSpawnBoss);
    Listen(On::HideAlert, &BossAlert::OnHideAlert);
}

void BossAlert::OnSpawnBoss(Enemy& boss) { Run(presentation, PresentBoss(&boss)); }

void BossAlert::OnHideAlert() { presentation.Kill(); }

Routine BossAlert::PresentBoss(Ref<Enemy> boss) {
    Hold battlePause = BattleRules::S().PauseRoutinesAndHeroes();
    Hold cameraHold = Camera::S()->LookAt(boss->Owner());
    co_await Until([boss] { return !boss || boss->IsDead(); });
}
