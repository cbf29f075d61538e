#include "battle/map/BattleCamera.h"

#include "battle/enemies/EnemyDieData.h"
#include "battle/fighters/Hero.h"
#include "engine/pictures/Renderer.h"

COMPONENT(BattleCamera, Camera);

// Returns the size at which each phone shows a width of 14 units. Taller phones show more above and below.
static float GetSizeForScreen() {
    constexpr float sizeFactor = 1.3f;  // multiple of the size at which a unit is 100 pixels long
    return Renderer::GetScreenSize().Y / (2 * PixelsPerUnit) * sizeFactor;
}

void BattleCamera::OnWake() {
    Size = GetSizeForScreen();
    Listen(On::ChangeCameraSize, &BattleCamera::OnChangeCameraSize);
    Listen(On::AfterHitHero, &BattleCamera::OnHeroHit);
    Listen(On::DieEnemy, &BattleCamera::OnEnemyDied);
}

void BattleCamera::LateUpdate() {
    if (!isSizeSetByWave) Size = GetSizeForScreen();  // the window may have been resized
    Camera::LateUpdate();
}

void BattleCamera::OnChangeCameraSize(float size) {
    isSizeSetByWave = true;
    AnimateSize(size, {.Seconds = .7f, .Curve = Ease::InSine});
}

void BattleCamera::OnHeroHit(const HeroHitData& hit) {
    constexpr float shakeDistance = .16f;  // units
    constexpr float shakeDuration = .2f;   // seconds
    const bool isHeavyHit = hit.Damage.IsDirect && !hit.Target.IsMinorHit(hit.Damage);
    if (hit.Target.IsPlayer && isHeavyHit) Shake(shakeDistance, shakeDuration);
}

void BattleCamera::OnEnemyDied(const EnemyDieData& death) {
    constexpr float bossShakeDistance = .5f, eliteShakeDistance = .25f;  // units
    constexpr float shakeDuration = .6f;                                 // seconds
    if (death.Rarity == MonsterRarity::Boss) Shake(bossShakeDistance, shakeDuration);
    else if (death.Rarity == MonsterRarity::Elite) Shake(eliteShakeDistance, shakeDuration);
}
