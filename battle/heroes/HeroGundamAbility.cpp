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
    // A normal, a piercing and an icy bullet.
    const Template *bulletNormalPrefab = nullptr, *bulletXuyenPhaPrefab = nullptr, *bulletIcePrefab = nullptr;
    const Template* straightXRayPrefab = nullptr;
    float baseBulletDmgMul = .6f, baseRadiusDrone = 3, baseRateShootDrone = 10;
    // The first value reduces the damage, and the second is a factor.
    float baseDecreaseDmgBossAndElite = .4f, baseDmgHeroAttackMul = .4f, baseDroneSizeMul = .7f;
    float baseDroneBulletSpeed = 10;
    // Distance of the drones from the hero, and how far each drone drifts from its position.
    float slotRadius = 1.6f, freeRadiusDroneMove = 1;
    int evolution1_MaxTargetLazer = 3;  // hits of a piercing bullet
    float evolution2_IncreaseRateCrit = 15, evolution3_slowDuration = 3, evolution3_slowValue = 30;
    float ultimate_laserDmgMul = .5f, ultimate_cooldown = 3;
    FIELDS(dronePrefab, bulletNormalPrefab, bulletXuyenPhaPrefab, bulletIcePrefab, straightXRayPrefab, baseBulletDmgMul,
           baseRadiusDrone, baseRateShootDrone, baseDecreaseDmgBossAndElite, baseDmgHeroAttackMul, baseDroneSizeMul,
           baseDroneBulletSpeed, slotRadius, freeRadiusDroneMove, evolution1_MaxTargetLazer,
           evolution2_IncreaseRateCrit, evolution3_slowDuration, evolution3_slowValue, ultimate_laserDmgMul,
           ultimate_cooldown)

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
        drone.Scale = Vec{1, 1} * baseDroneSizeMul;
        ScopedHold shootingHold = StartStoppableAbilityRoutine(ShootRepeatedly(&drone));
        Object& plainFigure = *drone.Find("plain");
        Object& armedFigure = *drone.Find("armed");
        constexpr float driftInterval = 3;  // seconds between two changes of the direction
        Repetition driftChange(driftInterval);
        Vec drift;
        for (float age = 0;; age += Time::Delta()) {
            if (driftChange.StartNextIfDue(age)) drift = GetRandomDirection() * freeRadiusDroneMove;
            MoveSmoothlyTowards(drone, GetPositionInCircle(droneIndex) + drift);
            ShowSuitableFigure(plainFigure, armedFigure);
            co_await NextStep();
        }
    }

    // The drones are evenly spaced around the hero.
    Point GetPositionInCircle(int droneIndex) const {
        return hero->Position() + GetEvenlySpacedDirection(droneIndex, droneCount) * slotRadius;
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
        Repetition shot(1 / baseRateShootDrone);
        float beamReadyAge = 0;  // age of the drone at the end of the beam's cooldown
        for (float age = 0;; age += Time::Delta()) {
            if (shot.StartNextIfDue(age)) Shoot(drone);
            const bool hasBeam = GetUnlockedEvolutions(Entity->Index)[Ultimate];
            if (hasBeam && age >= beamReadyAge) {
                ShootBeam(drone->WorldPosition());
                beamReadyAge = age + ultimate_cooldown;
            }
            co_await NextStep();
        }
    }

    // Returns a target in range, or nullptr if there is none. Drones of a dead hero have no target.
    Collider* FindTarget(Point start) const {
        if (hero->IsDead()) return nullptr;
        auto targets = FindHostileFighters(Shape::MakeCircle(start, baseRadiusDrone), hero);
        return targets.empty() ? nullptr : targets[0];
    }

    void Shoot(Object* drone) const {
        const Point dronePosition = drone->WorldPosition();
        const Collider* target = FindTarget(dronePosition);
        if (!target) return;
        const bool isTargetOnRight = target->Owner().WorldPosition().X > dronePosition.X;
        drone->Scale.X = isTargetOnRight ? baseDroneSizeMul : -baseDroneSizeMul;
        ShootBullet(dronePosition, *target);
    }

    void ShootBullet(Point startPosition, const Collider& target) const {
        const Evolutions evolutions = GetUnlockedEvolutions(Entity->Index);
        const int maxHits = evolutions[Piercing] ? evolution1_MaxTargetLazer : 1;
        const float size = GetSizeFactorInTitanForm();
        const Strike strike = CreateBulletStrike(target, evolutions);
        Bullet& bullet = Bullet::Spawn(GetBulletPrefab(evolutions), startPosition, strike, maxHits, size);
        const Vec toTarget = target.Owner().WorldPosition() - startPosition;
        bullet.Fly(toTarget.AngleDegrees(), baseDroneBulletSpeed);
    }

    Strike CreateBulletStrike(const Collider& target, const Evolutions& evolutions) const {
        const float eliteAndBossFactor = 1 - baseDecreaseDmgBossAndElite;
        const float targetFactor = SelectDamageFactor(target, eliteAndBossFactor, baseDmgHeroAttackMul);
        Strike strike = MakeStrike(GetBaseDmg() * baseBulletDmgMul * targetFactor);
        if (evolutions[Critical]) strike.Damage.RateCrit += evolution2_IncreaseRateCrit;
        if (evolutions[Slowing]) strike.Slow = CreateSlow();
        return strike;
    }

    SlowData CreateSlow() const {
        const float lostSpeedShare = evolution3_slowValue / 100;
        return MakeIcySlow(ObjectTag::Hero, lostSpeedShare, evolution3_slowDuration);
    }

    void ShootBeam(Point dronePosition) const {
        Collider* target = FindTarget(dronePosition);
        if (!target) return;
        auto& beam = *Pool::Spawn<StraightXRay>(*straightXRayPrefab, World::GetScene());
        beam.Owner().SetWorldPosition(dronePosition);
        beam.Owner().Scale = Vec{1, 1} * GetSize();
        beam.StartBeam(MakeNonCriticalStrike(GetBaseDmg() * ultimate_laserDmgMul));
        beam.Follow(target, dronePosition);
        Sound::Play("laser", Owner());
    }

    const Template& GetBulletPrefab(const Evolutions& evolutions) const {
        if (evolutions[Slowing]) return *bulletIcePrefab;
        return evolutions[Piercing] ? *bulletXuyenPhaPrefab : *bulletNormalPrefab;
    }

    int droneCount = 0;
};
COMPONENT(HeroGundamAbility);
}  // namespace
