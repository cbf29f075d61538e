// The tricks of those pets that stay where they are and throw things.
#include "battle/attacks/Burst.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/Places.h"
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
        Strike strike = Blow(entity->PerDmgSkill);
        strike.Damage.IsFlash = false;  // it goes on too long
        Point where = FreePlaceAround(Owner().WorldPosition(), Tuning().RadiusBlackHold);
        Pool::Release(Burst(*blackHold, where, strike).Owner(), Tuning().ExitBlackHold);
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
        Strike strike = Blow(entity->PerDmgSkill);
        strike.Freeze = freeze;
        Charge::Load(what, posSkill->WorldPosition(), strike).FlyTo(aim, speed);
    }
};
COMPONENT(ThrowingPet, Pet)

class BlueDragon : public ThrowingPet {
public:
    const Template* meteorite = nullptr;
    FIELDS(meteorite)

private:
    void SkillEvent(Point aim) override {
        Throw(*meteorite, aim, Tuning().SpeedMeteoriteBlueDragon, Tuning().TimeIceMeteoriteBlueDragon);
    }
};
COMPONENT(BlueDragon, ThrowingPet)

class RedDragon : public ThrowingPet {
public:
    const Template* meteorite = nullptr;
    FIELDS(meteorite)

private:
    void SkillEvent(Point aim) override { Throw(*meteorite, aim, Tuning().SpeedMeteoriteRedDragon); }
};
COMPONENT(RedDragon, ThrowingPet)

class Drone : public ThrowingPet {
public:
    const Template* rocket = nullptr;
    float rocketSpeed = 10;
    FIELDS(rocket, rocketSpeed)

private:
    // A machine does not wind up: it fires at once, and its move is only the recoil.
    Routine Perform(std::string move, void (Pet::*deed)(Point)) override {
        constexpr float recoil = .2f;  // seconds
        Point aim = Targets().front()->Owner().WorldPosition();
        LookTo(aim.X - Owner().WorldPosition().X);
        sa->Play(move);
        (this->*deed)(aim);
        co_await Seconds(recoil);
    }
    void SkillEvent(Point aim) override {
        Throw(*rocket, aim, rocketSpeed);
        Sound::Play("SFX/Phóng tên lửa", Owner());
    }
};
COMPONENT(Drone, ThrowingPet)
}  // namespace
