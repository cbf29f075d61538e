// Pets with special attacks that they perform from where they stand.
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/RandomPositions.h"
#include "battle/pets/Pet.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Opens a black hole that pulls in enemies.
class Cat : public Pet {
public:
    const Template* blackHold = nullptr;
    FIELDS(blackHold)

private:
    void SkillEvent(Point) override {
        Strike strike = MakePetStrike(entity->PerDmgSkill);
        strike.Damage.IsFlash = false;  // would flash all the time
        Point where = GetFreePositionAround(Owner().WorldPosition(), Tuning().RadiusBlackHold);
        Pool::Release(SpawnBlast(*blackHold, where, strike).Owner(), Tuning().ExitBlackHold);
        Sound::Play("space", Owner());
    }
};
COMPONENT(Cat, Pet)

// A pet that throws an exploding projectile at the target's position.
class ThrowingPet : public Pet {
public:
    Object* posSkill = nullptr;  // start of the projectile
    FIELDS(posSkill)

protected:
    void Throw(const Template& what, Point aim, float speed, float freeze = 0) {
        Strike strike = MakePetStrike(entity->PerDmgSkill);
        strike.Freeze = freeze;
        Charge::Spawn(what, posSkill->WorldPosition(), strike).FlyTo(aim, speed);
    }
};
COMPONENT(ThrowingPet, Pet)

class BlueDragon : public ThrowingPet {
public:
    const Template* meteorite = nullptr;
    FIELDS(meteorite)

private:
    void SkillEvent(Point targetPosition) override {
        Throw(*meteorite, targetPosition, Tuning().SpeedMeteoriteBlueDragon, Tuning().TimeIceMeteoriteBlueDragon);
    }
};
COMPONENT(BlueDragon, ThrowingPet)

class RedDragon : public ThrowingPet {
public:
    const Template* meteorite = nullptr;
    FIELDS(meteorite)

private:
    void SkillEvent(Point targetPosition) override {
        Throw(*meteorite, targetPosition, Tuning().SpeedMeteoriteRedDragon);
    }
};
COMPONENT(RedDragon, ThrowingPet)

class Drone : public ThrowingPet {
public:
    const Template* rocket = nullptr;
    float rocketSpeed = 10;
    FIELDS(rocket, rocketSpeed)

private:
    // Fires at once instead of waiting for the animation, which only shows the recoil.
    Routine PlayAction(std::string animation, void (Pet::*action)(Point)) override {
        constexpr float recoil = .2f;  // seconds
        Point aim = FindVisibleTargets().front()->Owner().WorldPosition();
        FaceTowards(aim.X - Owner().WorldPosition().X);
        sa->Play(animation);
        (this->*action)(aim);
        co_await Seconds(recoil);
    }
    void SkillEvent(Point targetPosition) override {
        Throw(*rocket, targetPosition, rocketSpeed);
        Sound::Play("SFX/Phóng tên lửa", Owner());
    }
};
COMPONENT(Drone, ThrowingPet)
}  // namespace
