#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/Discharge.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// Ability of Indigo (hero 12): throws paint projectiles in all directions. The ultimate adds lightning or rockets,
// depending on the ability that was merged into the ultimate.
class HeroGojoAbility : public RepeatingAbility {
public:
    const Template *blueSpaceNormal = nullptr, *blueSpaceUltimateRocket = nullptr, *blueSpaceUltimateElectric = nullptr;
    const Template* straightRocket = nullptr;
    int abilityElectricMerge = 7;  // index of the merged ability that adds lightning; all others add rockets
    float radius = .4f;            // distance from the hero at which the projectiles start
    float moveSpeedRocket = 10;
    FIELDS(blueSpaceNormal, blueSpaceUltimateRocket, blueSpaceUltimateElectric, straightRocket, abilityElectricMerge,
           radius, moveSpeedRocket)

private:
    enum Branch { More, Icy, Burning };

    // The attack consists of several rounds. In each round, the hero throws paint projectiles in all directions. Each
    // round starts at a different angle.
    static constexpr float roundDelay = .1f;  // seconds between two rounds
    static int GetRoundCount() { return Tuning().ExplodeCount; }
    static float GetRotationPerRound() { return Tuning().CornerOfBullet; }  // degrees

    int GetSplashCount(const Evolutions& evolutions) const {
        return Attributes.Number + (evolutions[More] ? Tuning().AmountBulletWhenEvolu1 : 0);
    }

    // Returns the duration of the attack plus the cooldown, in seconds. The hero's cooldown bonuses do not apply.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        float paintingDuration = Tuning().DelayShot * float(GetRoundCount() * GetSplashCount(evolutions));
        float cooldown = evolutions[Ultimate] ? roundDelay : Attributes.Cooldown;
        return paintingDuration + roundDelay + cooldown;
    }
    Routine Activate(Evolutions evolutions) override {
        RunUntilHeroDies(ThrowAllSplashes(evolutions));
        co_return;
    }

    Routine ThrowAllSplashes(Evolutions evolutions) {
        constexpr float upwards = 90;  // degrees
        const int splashesPerRound = GetSplashCount(evolutions);
        for (int round = 0; round < GetRoundCount(); round++) {
            const float firstAngle = upwards - GetRotationPerRound() * float(round);
            Sound::Play("SFX/BlueSpace", Owner());
            co_await ThrowInAllDirections(firstAngle, splashesPerRound, evolutions);
            co_await Seconds(roundDelay);
        }
    }

    // Throws `splashCount` paint projectiles one after the other, each in a different direction.
    Routine ThrowInAllDirections(float firstAngle, int splashCount, Evolutions evolutions) {
        const float angleStep = 360.f / float(splashCount);
        for (int i = 0; i < splashCount; i++) {
            co_await Seconds(Tuning().DelayShot);
            ThrowSplash(firstAngle - angleStep * float(i), evolutions);
        }
    }

    void ThrowSplash(float angle, const Evolutions& evolutions) {
        const Point startPosition = GetProjectileOrigin() + Direction::FromDegrees(angle) * radius;
        Bullet& splash = Bullet::Spawn(GetPrefab(evolutions), startPosition, CreateSplashStrike(evolutions),
                                       Bullet::UnlimitedHits, GetSize());
        if (evolutions[Ultimate]) AddUltimateEffect(splash);
        splash.Fly(angle, Tuning().SpeedExplodeBlueSpace);
    }

    // Whether the ultimate adds lightning to the paint projectiles. Otherwise, the ultimate adds rockets.
    bool HasMergedLightning() const { return hero->IsMergedIntoUltimate(abilityElectricMerge); }

    void AddUltimateEffect(Bullet& splash) {
        if (HasMergedLightning()) {
            const Strike lightning = MakeNonCriticalStrike(GetBaseDmg() * Tuning().ValueDamageLighting);
            splash.GetComponent<Discharge>()->SetBolt(lightning);
        } else {
            splash.OnHit.Connect(*this, &HeroGojoAbility::LaunchRocketsIfKilled);
        }
    }

    Strike CreateSplashStrike(const Evolutions& evolutions) const {
        constexpr float freezeDuration = 1;  // seconds, without bonuses
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = evolutions[Icy] ? GetDuration(freezeDuration) : 0;
        strike.Burn = evolutions[Burning] ? Tuning().BlueSpaceBurnDmgMul : 0;
        return strike;
    }

    // Called when a paint projectile has hit a target. If the target is an enemy and has died, launches rockets from
    // the enemy's position.
    void LaunchRocketsIfKilled(Collider& hitTarget) {
        const auto* enemy = hitTarget.Owner().FindComponentInParents<Enemy>();
        const bool isKilled = enemy && enemy->IsDead();
        if (!isKilled) return;
        for (int i = 0; i < Tuning().NumberRocketSpawn; i++) LaunchRocket(enemy->Position());
    }

    void LaunchRocket(Point startPosition) const {
        const Strike strike = MakeStrike(GetBaseDmg() * Tuning().ValueDamageRocket);
        Charge& rocket = Charge::Spawn(*straightRocket, startPosition, strike);
        rocket.FlyTo(GetFreePositionAround(startPosition, Tuning().RadiusRocket), moveSpeedRocket);
        Sound::Play("SFX/Phóng tên lửa", Owner());
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (!evolutions[Ultimate]) return *blueSpaceNormal;
        return HasMergedLightning() ? *blueSpaceUltimateElectric : *blueSpaceUltimateRocket;
    }
};
COMPONENT(HeroGojoAbility);
}  // namespace
