// The tricks of those pets that stay where they are and throw things.
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/RandomPositions.h"
#include "battle/pets/Pet.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Opens a hole that swallows who comes near.
class Cat : public Pet {
public:
    const Template* blackHold = nullptr;
    FIELDS(blackHold)

private:
    void SkillEvent(Point) override {
        Strike strike = MakePetStrike(entity->PerDmgSkill);
        strike.Damage.IsFlash = false;  // it goes on too long
        Point where = GetFreePositionAround(Owner().WorldPosition(), Tuning().RadiusBlackHold);
        Pool::Release(SpawnBlast(*blackHold, where, strike).Owner(), Tuning().ExitBlackHold);
        Sound::Play("space", Owner());
    }
};
COMPONENT(Cat, Pet)

// Sends something that bursts where its target stood.
class ThrowingPet : public Pet {
public:
    Object* posSkill = nullptr;  // where that begins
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
    // A machine does not wind up: it fires at once, and its move is only the recoil.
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
