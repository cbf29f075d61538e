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
// Ability of Indigo (hero 12, working title Gojo): throws splashes of paint in all directions. The ultimate adds
// lightning or rockets, depending on the ability that was merged into it. In templates and tuning values, a splash is
// called `BlueSpace` or a bullet.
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

    // The attack consists of several rounds. In each round, the hero throws splashes in all directions. Each round
    // starts at a different angle.
    static constexpr float roundDelay = .1f;  // seconds after each round
    static int GetRoundCount() { return Tuning().ExplodeCount; }
    static float GetRotationPerRound() { return Tuning().CornerOfBullet; }  // degrees

    int GetSplashCount(const Evolutions& evolutions) const {
        return Attributes.Number + (evolutions[More] ? Tuning().AmountBulletWhenEvolu1 : 0);
    }

    // The splashes also continue while abilities are paused. So Activate() does not wait for them, and the interval
    // includes the time of all throws.
    Routine Activate(Evolutions evolutions) override {
        RunUntilHeroDies(ThrowAllSplashes(evolutions));
        co_return;
    }

    // The hero's cooldown bonuses do not apply. Includes the delay of only one round, so a new attack starts slightly
    // before the last round of the previous one has ended.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        const float throwDuration = Tuning().DelayShot * float(GetRoundCount() * GetSplashCount(evolutions));
        const float cooldown = evolutions[Ultimate] ? roundDelay : Attributes.Cooldown;
        return throwDuration + roundDelay + cooldown;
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

    // Throws the splashes one after the other.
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

    // Whether the ultimate adds lightning. Otherwise, it adds rockets.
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

    // Called when a splash has hit a target. Launches rockets from the positions of killed enemies.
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
        Sound::Play("rocket", Owner());
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (!evolutions[Ultimate]) return *blueSpaceNormal;
        return HasMergedLightning() ? *blueSpaceUltimateElectric : *blueSpaceUltimateRocket;
    }
};
COMPONENT(HeroGojoAbility);
}  // namespace
