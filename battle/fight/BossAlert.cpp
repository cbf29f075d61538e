#include "battle/fight/BossAlert.h"

#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "engine/view/Camera.h"

COMPONENT(BossAlert);

void BossAlert::OnWake() {
    Listen(On::SpawnBoss, &BossAlert::OnSpawnBoss);
    Listen(On::HideAlert, &BossAlert::OnHideAlert);
}

void BossAlert::OnSpawnBoss(Enemy& boss) { Run(presentation, PlayBossIntro(&boss)); }

void BossAlert::OnHideAlert() { presentation.Kill(); }

Routine BossAlert::PlayBossIntro(Ref<Enemy> boss) {
    ScopedHold battlePause = BattleRules::GetCurrent().PauseRoutinesAndHeroes();
    ScopedHold cameraHold = Camera::GetCurrent()->FollowTemporarily(boss->Owner());
    co_await Until([boss] { return !boss || boss->IsDead(); });
}
