#include "battle/attacks/Blasts.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/RandomPositions.h"
#include "battle/pets/Pet.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// Pets that do not move during their special attacks.
namespace {
// Opens a black hole that pulls in enemies.
class Cat : public Pet {
public:
    const Template* blackHold = nullptr;
    FIELDS(blackHold)

private:
    void UseSkill(Point) override {
        Strike strike = MakePetStrike(entity->PerDmgSkill);
        strike.Damage.IsFlash = false;  // avoids constant flashing of the enemies
        const Point position = GetFreePositionAround(Owner().WorldPosition(), Tuning().RadiusBlackHold);
        Pool::ReleaseAfter(SpawnBlast(*blackHold, position, strike).Owner(), Tuning().ExitBlackHold);
        Sound::Play("space", Owner());
    }
};
COMPONENT(Cat, Pet);

// A pet that throws an exploding projectile at the target's position.
class ThrowingPet : public Pet {
public:
    Object* posSkill = nullptr;  // start of the projectile
    FIELDS(posSkill)

protected:
    void ThrowProjectile(const Template& prefab, Point targetPosition, float speed, float freezeDuration = 0) {
        Strike strike = MakePetStrike(entity->PerDmgSkill);
        strike.Freeze = freezeDuration;
        Charge::Spawn(prefab, posSkill->WorldPosition(), strike).FlyTo(targetPosition, speed);
    }
};
COMPONENT(ThrowingPet, Pet);

// A dragon that throws a stone. The stone of the blue dragon freezes its targets.
class Dragon : public ThrowingPet {
public:
    const Template* meteorite = nullptr;
    FIELDS(meteorite)
};
COMPONENT(Dragon, ThrowingPet);

class BlueDragon : public Dragon {
    void UseSkill(Point targetPosition) override {
        const float freezeDuration = Tuning().TimeIceMeteoriteBlueDragon;
        ThrowProjectile(*meteorite, targetPosition, Tuning().SpeedMeteoriteBlueDragon, freezeDuration);
    }
};
COMPONENT(BlueDragon, Dragon);

class RedDragon : public Dragon {
    void UseSkill(Point targetPosition) override {
        ThrowProjectile(*meteorite, targetPosition, Tuning().SpeedMeteoriteRedDragon);
    }
};
COMPONENT(RedDragon, Dragon);

// Fires pellets and rockets.
class Drone : public ThrowingPet {
public:
    const Template* rocket = nullptr;
    float rocketSpeed = 10;
    FIELDS(rocket, rocketSpeed)

private:
    // Fires immediately instead of waiting for the animation, which only shows the recoil.
    Routine PlayAttack(std::string animation, AttackEffect effect) override {
        constexpr float recoilDuration = .2f;  // seconds
        const std::vector<Collider*> targets = FindTargetsInRange();
        if (targets.empty()) co_return;
        const Point targetPosition = targets.front()->Owner().WorldPosition();
        FaceTowards(targetPosition.X - Owner().WorldPosition().X);
        GetFigure().Play(animation);
        (this->*effect)(targetPosition);
        co_await Seconds(recoilDuration);
    }
    void UseSkill(Point targetPosition) override {
        ThrowProjectile(*rocket, targetPosition, rocketSpeed);
        Sound::Play("rocket", Owner());
    }
};
COMPONENT(Drone, ThrowingPet);
}  // namespace
