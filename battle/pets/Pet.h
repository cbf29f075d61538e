#pragma once
#include "battle/fighters/Hero.h"
#include "content/progression/Pet.h"

// A companion that follows its hero, shoots at enemies, and has a special attack. Subclasses define the special attack.
// Pets cannot be hit and do not block anything.
class Pet : public Component {
public:
    // Set by the template.
    Object* content = nullptr;    // mirrored to look left
    Puppet* sa = nullptr;         // plays "Attack" and "Skill", which both contain an "attack" event
    Object* posAttack = nullptr;  // start of the projectiles
    const Template* bullet = nullptr;
    float Radius = 2.85f;  // distance from the hero at which the pet starts to follow
    float SpeedMove = 5;
    FIELDS(content, sa, posAttack, bullet, Radius, SpeedMove)

    // Creates the hero's pet. Returns nullptr if the pet does not exist or the player does not own it.
    static Pet* SpawnFor(Hero& hero, int petId);

protected:
    void Update() override;
    Puppet& GetFigure() const { return *sa; }

    // Whether the pet can start its special attack when the cooldown is over.
    virtual bool HasSkill() { return !FindTargetsInRange().empty(); }
    // The effect of the special attack, when its animation reaches the "attack" event. `targetPosition` is the last
    // known position of the target.
    virtual void UseSkill(Point targetPosition) {}
    // Performs a normal attack, from the start to the end of its animation.
    virtual Routine Attack() { return PlayAttack("Attack", &Pet::Shoot); }
    // The effect of a normal or special attack.
    using AttackEffect = void (Pet::*)(Point targetPosition);
    // Turns to the first target in range and plays an animation. Calls `effect` when the animation reaches its "attack"
    // event.
    virtual Routine PlayAttack(std::string animation, AttackEffect effect);

    // Returns the targets in range.
    virtual std::vector<Collider*> FindTargetsInRange() const;
    // Creates a strike with the pet's damage times `damageFactor`. It is credited to the hero.
    Strike MakePetStrike(float damageFactor = 1) const;
    void StartAttackCooldown();
    void FaceTowards(float directionX) { content->Scale.X = directionX < 0 ? -1 : 1; }

    Ref<Hero> hero;
    const PetEntity* entity = nullptr;

private:
    void StartFighting();
    void FollowHero();
    void UpdatePose();
    Routine AttackRepeatedly();
    // Starts the special attack if it is ready, otherwise the normal attack if it is ready.
    void StartNextAction();
    void StartSkillCooldown();
    Routine WaitFor(float duration) { co_await Seconds(duration); }
    void Shoot(Point targetPosition);

    RoutineHandle fightRoutine, currentAction, attackCooldown, skillCooldown;
    int level = 0;
    float timeSinceMove = 1;  // seconds since the last movement
};
