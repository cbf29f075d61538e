#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/StraightXRay.h"
#include "battle/fight/Directions.h"
#include "battle/fight/Repetition.h"
#include "battle/fighters/Hero.h"
#include "battle/heroes/settings/NixSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

namespace {
// Ability of Nix (hero 9): drones that hover around the hero and shoot at enemies. With the ultimate, they also fire
// beams.
//
// Each drone has two routines: Hover() and ShootRepeatedly(). Only the second one pauses with the hero's abilities, for
// example while a boss is announced.
class NixAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Piercing, Critical, Slowing };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForStrongerAttack(); }

    // Each activation adds a drone, which stays for the rest of the battle. So there is no cooldown.
    float GetActivationInterval(const Evolutions&) const override { return 0; }
    bool ShouldActivate() override { return droneCount < Attributes.Number; }
    Routine Activate(Evolutions) override {
        const int droneIndex = droneCount;
        droneCount++;
        Run(Hover(droneIndex));
        co_return;
    }

    Routine Hover(int droneIndex) {
        constexpr float driftInterval = 3;  // seconds between two changes of the direction
        Object& drone = SpawnDrone();
        ScopedHold droneHold = Pool::KeepSpawned(drone);
        ScopedHold shootingHold = StartStoppableAbilityRoutine(ShootRepeatedly(&drone));
        Repetition driftChange(driftInterval);
        Vec drift;
        for (float age = 0;; age += Time::Delta()) {
            if (driftChange.StartNextIfDue(age)) drift = GetRandomDirection() * settings.MaxDrift();
            MoveSmoothlyTowards(drone, GetPositionAroundHero(droneIndex) + drift);
            ShowFigure(drone);
            co_await NextStep();
        }
    }

    Object& SpawnDrone() const {
        Object& drone = Pool::Spawn(settings.Drone(), World::GetScene());
        drone.SetWorldPosition(GetProjectileOrigin());
        drone.Scale = Vec{1, 1} * settings.DroneSize();
        return drone;
    }

    // The template contains two pictures. The drones are armed as long as the hero has the ultimate.
    void ShowFigure(Object& drone) const {
        drone.Find("plain")->SetActive(!HasUltimate());
        drone.Find("armed")->SetActive(HasUltimate());
    }

    Point GetPositionAroundHero(int droneIndex) const {
        return hero->Position() + GetEvenlySpacedDirection(droneIndex, droneCount) * settings.DistanceFromHero();
    }

    static void MoveSmoothlyTowards(Object& drone, Point goal) {
        constexpr float speed = 2;  // share of the distance per second
        const float share = std::min(1.f, speed * Time::Delta());
        drone.SetWorldPosition(Lerp(drone.WorldPosition(), goal, share));
    }

    // Bullets keep a steady rhythm. The interval of the beams only starts with a beam, so that a hero who was a titan
    // does not fire all the missed beams at once.
    Routine ShootRepeatedly(Object* drone) {
        Repetition bullet(settings.ShotInterval()), beam(settings.BeamCooldown());
        for (float age = 0;; age += Time::Delta()) {
            if (bullet.StartNextIfDue(age)) ShootBullet(*drone);
            if (HasUltimate() && beam.RestartIfDue(age)) FireBeam(drone->WorldPosition());
            co_await NextStep();
        }
    }

    // Returns a target in range, or nullptr if there is none. Drones of a dead hero have no target.
    Collider* FindTarget(Point dronePosition) const {
        if (hero->IsDead()) return nullptr;
        const auto targets = FindHostileFighters(Shape::MakeCircle(dronePosition, settings.Range()), hero);
        return targets.empty() ? nullptr : targets[0];
    }

    void ShootBullet(Object& drone) const {
        const Point start = drone.WorldPosition();
        const Collider* target = FindTarget(start);
        if (!target) return;
        const Vec toTarget = target->Owner().WorldPosition() - start;
        FaceTowards(drone, toTarget.X);
        const Evolutions evolutions = GetUnlockedEvolutions();
        const int hitCount = evolutions[Piercing] ? settings.PiercingHitCount() : 1;
        const Strike strike = CreateBulletStrike(*target, evolutions);
        const Template& bulletTemplate = settings.Bullet(evolutions[Piercing], evolutions[Slowing]);
        Bullet& bullet = Bullet::Spawn(bulletTemplate, start, strike, hitCount, GetSizeFactorInTitanForm());
        bullet.Fly(toTarget.AngleDegrees(), settings.BulletSpeed());
    }

    void FaceTowards(Object& drone, float directionX) const {
        drone.Scale.X = directionX > 0 ? settings.DroneSize() : -settings.DroneSize();
    }

    Strike CreateBulletStrike(const Collider& target, const Evolutions& evolutions) const {
        const float targetFactor =
            SelectDamageFactor(target, settings.EliteAndBossDamageFactor(), settings.HeroDamageFactor());
        Strike strike = MakeStrike(GetFullDamage() * settings.BulletDamageFactor() * targetFactor);
        if (evolutions[Critical]) strike.Damage.RateCrit += settings.AdditionalCritChance();
        if (evolutions[Slowing])
            strike.Slow = MakeIcySlow(ObjectTag::Hero, settings.SlowdownFraction(), settings.SlowDuration());
        return strike;
    }

    void FireBeam(Point dronePosition) const {
        Collider* target = FindTarget(dronePosition);
        if (!target) return;
        auto& beam = *Pool::Spawn<StraightXRay>(settings.Beam(), World::GetScene());
        beam.Owner().SetWorldPosition(dronePosition);
        beam.Owner().Scale = Vec{1, 1} * GetSize();
        beam.StartBeam(MakeNonCriticalStrike(GetFullDamage() * settings.BeamDamageFactor()));
        beam.Follow(target, dronePosition);
        Sound::Play("laser", Owner());
    }

    NixSettings settings;
    int droneCount = 0;
};
using HeroGundamAbility = NixAbility;  // the name in template files
COMPONENT(HeroGundamAbility);
}  // namespace
