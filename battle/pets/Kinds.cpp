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
    const Template* blackHole = nullptr;
    FIELDS(StoredAs("blackHold") = blackHole)

private:
    void UseSkill(Point) override {
        Strike strike = MakePetStrike(entity->PerDmgSkill);
        strike.Damage.IsFlash = false;  // avoids constant flashing of the enemies
        const Point position = GetFreePositionAround(Owner().WorldPosition(), Tuning().RadiusBlackHold);
        Pool::ReleaseAfter(SpawnBlast(*blackHole, position, strike).Owner(), Tuning().ExitBlackHold);
        Sound::Play("space", Owner());
    }
};
COMPONENT(Cat, Pet);

// A pet that throws an exploding projectile at the target's position.
class ThrowingPet : public Pet {
public:
    Object* hand = nullptr;  // start of the projectile
    const Template* projectile = nullptr;
    FIELDS(StoredAs("posSkill") = hand, StoredAs("meteorite") = projectile, StoredAs("rocket") = projectile)

protected:
    void ThrowProjectile(Point targetPosition, float speed, float freezeDuration = 0) {
        Strike strike = MakePetStrike(entity->PerDmgSkill);
        strike.Freeze = freezeDuration;
        Charge::Spawn(*projectile, hand->WorldPosition(), strike).FlyTo(targetPosition, speed);
    }
};
COMPONENT(ThrowingPet, Pet);

// Throws a block of ice.
class BlueDragon : public ThrowingPet {
    void UseSkill(Point targetPosition) override {
        ThrowProjectile(targetPosition, Tuning().SpeedMeteoriteBlueDragon, Tuning().TimeIceMeteoriteBlueDragon);
    }
};
COMPONENT(BlueDragon, ThrowingPet);

// Throws a hot stone.
class RedDragon : public ThrowingPet {
    void UseSkill(Point targetPosition) override { ThrowProjectile(targetPosition, Tuning().SpeedMeteoriteRedDragon); }
};
COMPONENT(RedDragon, ThrowingPet);

// Fires pellets and rockets.
class Drone : public ThrowingPet {
public:
    float rocketSpeed = 10;
    FIELDS(rocketSpeed)

private:
    // Fires immediately instead of waiting for the animation, which only shows the recoil. The pet only attacks when
    // there is a target in range.
    Routine PlayAttack(std::string animation, AttackEffect effect) override {
        constexpr float recoilDuration = .2f;  // seconds
        const Point targetPosition = FindTargetsInRange().front()->Owner().WorldPosition();
        FaceTowards(targetPosition.X - Owner().WorldPosition().X);
        figure->Play(animation);
        (this->*effect)(targetPosition);
        co_await Seconds(recoilDuration);
    }
    void UseSkill(Point targetPosition) override {
        ThrowProjectile(targetPosition, rocketSpeed);
        Sound::Play("rocket", Owner());
    }
};
COMPONENT(Drone, ThrowingPet);
}  // namespace
