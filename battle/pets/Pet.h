#pragma once
#include "battle/fighters/Hero.h"
#include "content/progression/Pet.h"

// A small companion. It keeps near its hero, shoots at whom it sees, and has one trick, which is what its kind adds.
// Nobody can hurt it, and it is in nobody's way.
class Pet : public Component {
public:
    // Parts of the template.
    Object* content = nullptr;    // mirrored to look left
    Puppet* sa = nullptr;         // plays "Attack" and "Skill", each with an "attack" on the way
    Object* posAttack = nullptr;  // where its shots begin
    const Template* bullet = nullptr;
    float Radius = 2.85f;  // so far its hero may go before it follows
    float SpeedMove = 5;
    FIELDS(content, sa, posAttack, bullet, Radius, SpeedMove)

    // The pet of that id comes along with a hero; none for -1, or if the player has no such pet.
    static Pet* SpawnFor(Hero& hero, int petId);

protected:
    void Update() override;

    virtual bool HasSkill() { return !FindVisibleTargets().empty(); }
    Routine Skill();
    // The trick itself, when the animation says so. It is told where its target is, or was seen last.
    virtual void SkillEvent(Point targetPosition) {}
    virtual Routine Attack();
    // Plays a move at the first one it sees, and does the deed when the animation says so.
    virtual Routine PlayAction(std::string animation, void (Pet::*action)(Point));

    // Whom it sees, from where it is.
    virtual std::vector<Collider*> FindVisibleTargets() const;
    // Its own damage, times `power`. It counts as its hero's.
    Strike MakePetStrike(float damageFactor = 1) const;
    void StartAttackCooldown();
    void FaceTowards(float directionX) { content->Scale.X = directionX < 0 ? -1 : 1; }

    Ref<Hero> hero;
    const PetEntity* entity = nullptr;

private:
    Routine FightRepeatedly();
    Routine WaitFor(float duration) { co_await Seconds(duration); }
    void Shoot(Point targetPosition);

    RoutineHandle fight, acting, attackCooldown;
    int level = 0;
    float sinceStep = 1;  // seconds
};
