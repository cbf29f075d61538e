#include "battle/map/BattleCamera.h"

#include "battle/enemies/EnemyDieData.h"
#include "battle/fighters/Hero.h"
#include "engine/pictures/Renderer.h"

COMPONENT(BattleCamera, Camera)

void BattleCamera::OnWake() {
    constexpr float sizeFactor = 1.3f;  // multiple of the default size
    Size = Renderer::GetScreenSize().Y / (2 * PixelsPerUnit) * sizeFactor;
    Listen(On::ChangeCameraSize, &BattleCamera::OnChangeCameraSize);
    Listen(On::AfterHitHero, &BattleCamera::OnAfterHitHero);
    Listen(On::DieEnemy, &BattleCamera::OnDieEnemy);
}

void BattleCamera::OnAfterHitHero(const HeroHitData& hit) {
    constexpr float units = .16f, seconds = .2f;
    if (hit.Target.IsPlayer && hit.Damage.IsDirect && !hit.Target.IsMinorHit(hit.Damage)) Shake(units, seconds);
}

void BattleCamera::OnDieEnemy(const EnemyDieData& death) {
    constexpr float unitsForBoss = .5f, unitsForElite = .25f, seconds = .6f;
    if (death.Rarity == MonsterRarity::Normal) return;
    Shake(death.Rarity == MonsterRarity::Boss ? unitsForBoss : unitsForElite, seconds);
}
