#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// Adds lightning to a splash of paint. The lightning strikes the first enemies that the splash hits.
class Discharge : public Component {
public:
    const Template* effLighting = nullptr;
    FIELDS(effLighting)

    void SetBolt(const Strike& strike) {
        bolt = strike;
        boltCount = 0;
        GetComponent<Bullet>()->OnHit.Connect(*this, &Discharge::OnHit);
    }

private:
    void OnHit(Collider& hitTarget) {
        if (boltCount > Tuning().LimitLightingBlueSpace || !hitTarget.Owner().FindComponentInParents<Enemy>()) return;
        boltCount++;
        SpawnBlast(*effLighting, hitTarget.Owner().WorldPosition(), bolt);
    }

    Strike bolt;
    int boltCount = 0;
};
COMPONENT(Discharge)

// Ability of Indigo (hero 12): splashes of paint in all directions. The effect of the ultimate depends on the ability
// that it consumed.
class HeroGojoAbility : public RepeatingAbility {
public:
    const Template *blueSpaceNormal = nullptr, *blueSpaceUltimateRocket = nullptr, *blueSpaceUltimateElectric = nullptr;
    const Template* straightRocket = nullptr;
    int abilityElectricMerge = 7;  // the consumed ability that adds lightning; all others add rockets
    float radius = .4f;            // distance from the hero at which the splashes start
    float moveSpeedRocket = 10;
    FIELDS(blueSpaceNormal, blueSpaceUltimateRocket, blueSpaceUltimateElectric, straightRocket, abilityElectricMerge,
           radius, moveSpeedRocket)

private:
    enum Branch { More, Icy, Burning };

    static constexpr float roundDelay = .1f;  // seconds between two rounds of splashes

    int GetSplashCount(const Evolutions& evolutions) const {
        return Attributes.Number + (evolutions[More] ? Tuning().AmountBulletWhenEvolu1 : 0);
    }

    // Returns the time for all splashes plus the cooldown, without the hero's cooldown bonuses.
    float GetActivationInterval(const Evolutions& evolutions) const override {
        float paintingTime = Tuning().DelayShot * float(Tuning().ExplodeCount * GetSplashCount(evolutions));
        return paintingTime + roundDelay + (evolutions[Ultimate] ? roundDelay : Attributes.Cooldown);
    }
    Routine Activate(Evolutions evolutions) override {
        RunUntilHeroDies(Paint(evolutions));
        co_return;
    }

    Routine Paint(Evolutions evolutions) {
        auto& config = Tuning();
        int splashCount = GetSplashCount(evolutions);
        for (int round = 0; round < config.ExplodeCount; round++) {
            Sound::Play("SFX/BlueSpace", Owner());
            // The first round starts upwards. Each further round is rotated by `CornerOfBullet`.
            float firstAngle = 90 - config.CornerOfBullet * float(round);
            for (int splash = 0; splash < splashCount; splash++) {
                co_await Seconds(config.DelayShot);
                ThrowSplash(firstAngle - 360.f / float(splashCount) * float(splash), evolutions);
            }
            co_await Seconds(roundDelay);
        }
    }

    void ThrowSplash(float angle, const Evolutions& evolutions) {
        auto& config = Tuning();
        bool isElectric = evolutions[Ultimate] && hero->HasMergedAbility(abilityElectricMerge);
        constexpr float freezeDuration = 1;  // seconds, without bonuses
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = evolutions[Icy] ? GetDuration(freezeDuration) : 0;
        strike.Burn = evolutions[Burning] ? config.BlueSpaceBurnDmgMul : 0;
        const Template& prefab = GetPrefab(evolutions, isElectric);
        Point start = GetProjectileOrigin() + Direction::FromDegrees(angle) * radius;
        auto& paint = Bullet::Spawn(prefab, start, strike, Bullet::UnlimitedHits, GetSize());
        if (isElectric)
            paint.GetComponent<Discharge>()->SetBolt(MakeNonCriticalStrike(GetBaseDmg() * config.ValueDamageLighting));
        else if (evolutions[Ultimate]) paint.OnHit.Connect(*this, &HeroGojoAbility::LaunchRockets);
        paint.Fly(angle, config.SpeedExplodeBlueSpace);
    }

    // Launches rockets from the hit enemy if the splash has killed it.
    void LaunchRockets(Collider& hitTarget) {
        auto& config = Tuning();
        auto* enemy = hitTarget.Owner().FindComponentInParents<Enemy>();
        if (!enemy || !enemy->IsDead()) return;
        for (int i = 0; i < config.NumberRocketSpawn; i++) {
            Point start = enemy->Position();
            Charge::Spawn(*straightRocket, start, MakeStrike(GetBaseDmg() * config.ValueDamageRocket))
                .FlyTo(GetFreePositionAround(start, config.RadiusRocket), moveSpeedRocket);
            Sound::Play("SFX/Phóng tên lửa", Owner());
        }
    }

    const Template& GetPrefab(const Evolutions& evolutions, bool isElectric) const {
        if (!evolutions[Ultimate]) return *blueSpaceNormal;
        return isElectric ? *blueSpaceUltimateElectric : *blueSpaceUltimateRocket;
    }
};
COMPONENT(HeroGojoAbility)
}  // namespace
