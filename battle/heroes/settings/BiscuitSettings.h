#pragma once
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the balls of lightning in BiscuitAbility.cpp. Templates and tuning values spell lightning `Lighting` and
// call a jump a ricochet. The code uses the functions, whose names are clearer.
struct BiscuitSettings {
    const Template *lightingBall = nullptr, *lightingBallUltimate = nullptr, *explodeUltimate = nullptr;
    const Template* hitParticles = nullptr;
    FIELDS(lightingBall, lightingBallUltimate, explodeUltimate, hitParticles)

    const Template& NormalBall() const { return *lightingBall; }
    const Template& ExplodingBall() const { return *lightingBallUltimate; }
    const Template& Explosion() const { return *explodeUltimate; }
    const Template& Sparks() const { return *hitParticles; }

    static float BallSpeed() { return Tuning().SpeedLightingBall; }
    static float BallInterval() { return Tuning().DelaySpawnLightingBall; }  // seconds between two balls
    static float RangeAroundHero() { return Tuning().RadiusRicoChestHero; }
    static float JumpRange() { return Tuning().RadiusRicoChestLightingBall; }
    static int NormalHitCount() { return Tuning().DefaultRicochetValue; }
    static int IncreasedHitCount() { return Tuning().UpgradeRicochetValue; }
    static float NormalCooldown() { return Tuning().CoolDownLightingBallDefault; }  // seconds
    static float ShortCooldown() { return Tuning().CoolDownLightingBallUpgrade; }   // seconds
    static float StunDuration() { return Tuning().StunLighting; }                   // seconds
    static float ExplosionDamageFactor() { return Tuning().DamageExplodeLightingBall; }
    static float ExplosionSize() { return Tuning().SizeExplodeLightingBall; }
};
