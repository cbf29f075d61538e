#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/StraightXRay.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/Directions.h"
#include "battle/fight/Repetition.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

namespace {
// Ability of Nix (hero 9, working title Gundam): drones that hover around the hero and shoot at enemies.
class HeroGundamAbility : public RepeatingAbility {
public:
    const Template* dronePrefab = nullptr;
    float droneSize = .7f, range = 3;
    float hoverDistance = 1.6f;  // from the hero
    float driftDistance = 1;     // how far a drone drifts from its place around the hero

    const Template *normalBullet = nullptr, *piercingBullet = nullptr, *icyBullet = nullptr;
    float shotsPerSecond = 10, bulletSpeed = 10, bulletDamageFactor = .6f;
    float damageReductionOfElites = .4f;  // also applies to bosses
    float damageFactorForHeroes = .4f;
    int maxHitsOfPiercingBullet = 3;
    float additionalCritChance = 15;           // percent; branch `Critical`
    float slowDuration = 3, slowPercent = 30;  // branch `Slowing`

    const Template* beamPrefab = nullptr;  // ultimate
    float beamDamageFactor = .5f, beamCooldown = 3;
    FIELDS(dronePrefab, StoredAs("bulletNormalPrefab") = normalBullet,
           StoredAs("bulletXuyenPhaPrefab") = piercingBullet, StoredAs("bulletIcePrefab") = icyBullet,
           StoredAs("straightXRayPrefab") = beamPrefab, StoredAs("baseBulletDmgMul") = bulletDamageFactor,
           StoredAs("baseRadiusDrone") = range, StoredAs("baseRateShootDrone") = shotsPerSecond,
           StoredAs("baseDecreaseDmgBossAndElite") = damageReductionOfElites,
           StoredAs("baseDmgHeroAttackMul") = damageFactorForHeroes, StoredAs("baseDroneSizeMul") = droneSize,
           StoredAs("baseDroneBulletSpeed") = bulletSpeed, StoredAs("slotRadius") = hoverDistance,
           StoredAs("freeRadiusDroneMove") = driftDistance,
           StoredAs("evolution1_MaxTargetLazer") = maxHitsOfPiercingBullet,
           StoredAs("evolution2_IncreaseRateCrit") = additionalCritChance,
           StoredAs("evolution3_slowDuration") = slowDuration, StoredAs("evolution3_slowValue") = slowPercent,
           StoredAs("ultimate_laserDmgMul") = beamDamageFactor, StoredAs("ultimate_cooldown") = beamCooldown)

private:
    enum Branch { Piercing, Critical, Slowing };

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    // Each activation adds a permanent drone, so there is no cooldown.
    float GetActivationInterval(const Evolutions&) const override { return 0; }
    bool ShouldActivate() override { return droneCount < Attributes.Number; }
    Routine Activate(Evolutions) override {
        const int droneIndex = droneCount;
        droneCount++;
        Run(RunDrone(droneIndex));
        co_return;
    }

    Routine RunDrone(int droneIndex) {
        Object& drone = Pool::Spawn(*dronePrefab, World::GetScene());
        ScopedHold droneHold = Pool::KeepSpawned(drone);
        drone.SetWorldPosition(GetProjectileOrigin());
        drone.Scale = Vec{1, 1} * droneSize;
        ScopedHold shootingHold = StartStoppableAbilityRoutine(ShootRepeatedly(&drone));
        Object& plainFigure = *drone.Find("plain");
        Object& armedFigure = *drone.Find("armed");
        constexpr float driftInterval = 3;  // seconds between two changes of the direction
        Repetition driftChange(driftInterval);
        Vec drift;
        for (float age = 0;; age += Time::Delta()) {
            if (driftChange.StartNextIfDue(age)) drift = GetRandomDirection() * driftDistance;
            MoveSmoothlyTowards(drone, GetPositionInCircle(droneIndex) + drift);
            ShowSuitableFigure(plainFigure, armedFigure);
            co_await NextStep();
        }
    }

    // The drones are evenly spaced around the hero.
    Point GetPositionInCircle(int droneIndex) const {
        return hero->Position() + GetEvenlySpacedDirection(droneIndex, droneCount) * hoverDistance;
    }

    // The drones look different with the ultimate.
    void ShowSuitableFigure(Object& plainFigure, Object& armedFigure) const {
        const bool isArmed = GetUnlockedEvolutions(Entity->Index)[Ultimate];
        plainFigure.SetActive(!isArmed);
        armedFigure.SetActive(isArmed);
    }

    static void MoveSmoothlyTowards(Object& drone, Point goal) {
        constexpr float speed = 2;  // share of the distance per second
        float share = std::min(1.f, speed * Time::Delta());
        drone.SetWorldPosition(Lerp(drone.WorldPosition(), goal, share));
    }

    // Shoots at enemies. Pauses together with the hero's abilities, for example while a boss is announced.
    Routine ShootRepeatedly(Object* drone) {
        Repetition shot(1 / shotsPerSecond);
        float beamReadyAge = 0;  // age of the drone at the end of the beam's cooldown
        for (float age = 0;; age += Time::Delta()) {
            if (shot.StartNextIfDue(age)) Shoot(drone);
            const bool hasBeam = GetUnlockedEvolutions(Entity->Index)[Ultimate];
            if (hasBeam && age >= beamReadyAge) {
                ShootBeam(drone->WorldPosition());
                beamReadyAge = age + beamCooldown;
            }
            co_await NextStep();
        }
    }

    // Returns a target in range, or nullptr if there is none. Drones of a dead hero have no target.
    Collider* FindTarget(Point start) const {
        if (hero->IsDead()) return nullptr;
        auto targets = FindHostileFighters(Shape::MakeCircle(start, range), hero);
        return targets.empty() ? nullptr : targets[0];
    }

    void Shoot(Object* drone) const {
        const Point dronePosition = drone->WorldPosition();
        const Collider* target = FindTarget(dronePosition);
        if (!target) return;
        const bool isTargetOnRight = target->Owner().WorldPosition().X > dronePosition.X;
        drone->Scale.X = isTargetOnRight ? droneSize : -droneSize;
        ShootBullet(dronePosition, *target);
    }

    void ShootBullet(Point startPosition, const Collider& target) const {
        const Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
        const int maxHits = evolutions[Piercing] ? maxHitsOfPiercingBullet : 1;
        const float size = GetSizeFactorInTitanForm();
        const Strike strike = CreateBulletStrike(target, evolutions);
        Bullet& bullet = Bullet::Spawn(GetBulletPrefab(evolutions), startPosition, strike, maxHits, size);
        const Vec toTarget = target.Owner().WorldPosition() - startPosition;
        bullet.Fly(toTarget.AngleDegrees(), bulletSpeed);
    }

    Strike CreateBulletStrike(const Collider& target, const Evolutions& evolutions) const {
        const float eliteAndBossFactor = 1 - damageReductionOfElites;
        const float targetFactor = SelectDamageFactor(target, eliteAndBossFactor, damageFactorForHeroes);
        Strike strike = MakeStrike(GetBaseDmg() * bulletDamageFactor * targetFactor);
        if (evolutions[Critical]) strike.Damage.RateCrit += additionalCritChance;
        if (evolutions[Slowing]) strike.Slow = CreateSlow();
        return strike;
    }

    SlowData CreateSlow() const {
        const float lostSpeedShare = slowPercent / 100;
        return MakeIcySlow(ObjectTag::Hero, lostSpeedShare, slowDuration);
    }

    void ShootBeam(Point dronePosition) const {
        Collider* target = FindTarget(dronePosition);
        if (!target) return;
        auto& beam = *Pool::Spawn<StraightXRay>(*beamPrefab, World::GetScene());
        beam.Owner().SetWorldPosition(dronePosition);
        beam.Owner().Scale = Vec{1, 1} * GetSize();
        beam.StartBeam(MakeNonCriticalStrike(GetBaseDmg() * beamDamageFactor));
        beam.Follow(target, dronePosition);
        Sound::Play("laser", Owner());
    }

    const Template& GetBulletPrefab(const Evolutions& evolutions) const {
        if (evolutions[Slowing]) return *icyBullet;
        return evolutions[Piercing] ? *piercingBullet : *normalBullet;
    }

    int droneCount = 0;
};
COMPONENT(HeroGundamAbility);
}  // namespace
