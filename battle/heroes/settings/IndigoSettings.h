#pragma once
#include "content/battle/Ability.h"
#include "engine/world/Template.h"
#include "save/Tuning.h"

// Settings of the splashes of paint in IndigoAbility.cpp. Templates and tuning values call a splash `BlueSpace` or a
// bullet. The code uses the functions, whose names are clearer.
struct IndigoSettings {
    const Template* SplashPrefab = nullptr;
    const Template* RocketSplashPrefab = nullptr;     // ultimate that was merged with rockets
    const Template* LightningSplashPrefab = nullptr;  // ultimate that was merged with lightning
    const Template* straightRocket = nullptr;
    int abilityElectricMerge = int(AbilityType::Electricity);
    float radius = .4f;
    float moveSpeedRocket = 10;
    FIELDS(StoredAs("blueSpaceNormal") = SplashPrefab, StoredAs("blueSpaceUltimateRocket") = RocketSplashPrefab,
           StoredAs("blueSpaceUltimateElectric") = LightningSplashPrefab, straightRocket, abilityElectricMerge, radius,
           moveSpeedRocket)

    const Template& NormalSplash() const { return *SplashPrefab; }
    const Template& RocketSplash() const { return *RocketSplashPrefab; }
    const Template& LightningSplash() const { return *LightningSplashPrefab; }
    int LightningAbilityIndex() const { return abilityElectricMerge; }
    float StartDistanceFromHero() const { return radius; }
    const Template& Rocket() const { return *straightRocket; }
    float RocketSpeed() const { return moveSpeedRocket; }

    static int RoundCount() { return Tuning().ExplodeCount; }
    static float RotationPerRound() { return Tuning().CornerOfBullet; }  // degrees
    static int AdditionalSplashes() { return Tuning().AmountBulletWhenEvolu1; }
    static float ThrowInterval() { return Tuning().DelayShot; }  // seconds between two splashes
    static float SplashSpeed() { return Tuning().SpeedExplodeBlueSpace; }
    static float BurnDamageFactor() { return Tuning().BlueSpaceBurnDmgMul; }
    static float LightningDamageFactor() { return Tuning().ValueDamageLighting; }
    static int RocketsPerKill() { return Tuning().NumberRocketSpawn; }
    static float RocketDamageFactor() { return Tuning().ValueDamageRocket; }
    static float RocketRange() { return Tuning().RadiusRocket; }
};
