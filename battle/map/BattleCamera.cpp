#include "battle/map/BattleCamera.h"

#include "battle/enemies/EnemyDieData.h"
#include "battle/fighters/Hero.h"
#include "engine/pictures/Draw.h"

COMPONENT(BattleCamera, Camera)

void BattleCamera::OnWake() {
    constexpr float farther = 1.3f;  // than a screen shows at rest
    Size = Draw::ScreenSize().Y / (2 * PixelsPerUnit) * farther;
    Listen(On::ChangeCameraSize, &BattleCamera::OnChangeCameraSize);
    Listen(On::AfterHitHero, &BattleCamera::OnAfterHitHero);
    Listen(On::DieEnemy, &BattleCamera::OnDieEnemy);
}

void BattleCamera::OnAfterHitHero(const HeroHitData& hit) {
    if (hit.Who.IsPlayer && hit.Damage.IsDirect && !hit.Who.IsScratch(hit.Damage)) Tremble(.16f, .2f);
}

void BattleCamera::OnDieEnemy(const EnemyDieData& death) {
    if (death.Rarity != MonsterRarity::Normal) Tremble(death.Rarity == MonsterRarity::Boss ? .5f : .25f, .6f);
}
