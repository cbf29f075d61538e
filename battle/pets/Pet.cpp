// A pet that follows its hero. It shoots at enemies in range, and sometimes uses its special attack instead. Subclasses
// define the special attack (UseSkill()), and PetAttacks.cpp the normal one.
#include "battle/pets/Pet.h"

#include "battle/fight/RandomPositions.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "framework/ResourceManager.h"
#include "save/Tuning.h"
#include "save/player/Pets.h"

COMPONENT(Pet);

namespace {
constexpr int minBotPetLevel = 2, maxBotPetLevel = 9;  // players see the level plus 1
}

// Players can only have pets that they own. Bots can have any pet, with a random level.
Pet* Pet::SpawnFor(Hero& hero, int petId) {
    const PetEntity* petEntity = Base::Pet.Find(petId);
    const PetSave* ownedPet = hero.IsPlayer ? Save::Pet.FindPet(petId) : nullptr;
    const bool isMissing = hero.IsPlayer && !ownedPet;
    if (!petEntity || isMissing) return nullptr;
    const Template* prefab = ResourceManager::LoadPet(petId);
    if (!prefab) return nullptr;
    Pet* pet = prefab->Instantiate(*hero.Owner().Parent()).GetComponent<Pet>();
    pet->hero = hero;
    pet->entity = petEntity;
    pet->GetFigure().HasDarkRim = true;  // leaves the white rim to the player's hero
    pet->level = ownedPet ? ownedPet->Level : MathExtension::Random(minBotPetLevel, maxBotPetLevel);
    pet->Owner().SetWorldPosition(GetFreePositionAround(hero.Position(), pet->Radius));
    pet->StartFighting();
    return pet;
}

// This routine pauses together with the hero's routines, but an attack that it has started (`currentAction`) does not.
// So during a pause, the pet finishes its attack, and then waits.
void Pet::StartFighting() { Run(fightRoutine, AttackRepeatedly(), hero->GetRoutineGroupTag("Pet")); }

void Pet::Update() {
    if (!hero) {
        fightRoutine.Kill();
        Owner().Destroy();
        return;
    }
    timeSinceMove += Time::Delta();
    bool isTooFarAway = Distance(Owner().WorldPosition(), hero->Position()) > Radius;
    if (isTooFarAway) FollowHero();
    if (!currentAction.IsRunning()) UpdatePose();
}

void Pet::FollowHero() {
    constexpr float margin = .2f;  // keeps the destination inside of the radius
    const Point position = Owner().WorldPosition();
    // A new random destination in each step makes the pet flutter instead of moving in a straight line.
    const Vec distanceRange{0, Radius - margin};
    const Point destination = GetFreePositionAround(hero->Position(), distanceRange);
    Owner().SetWorldPosition(MoveTowards(position, destination, SpeedMove * Time::Delta()));
    if (!currentAction.IsRunning()) FaceTowards(hero->Position().X - position.X);
    timeSinceMove = 0;
}

void Pet::UpdatePose() {
    // Seconds without movement until the idle animation starts. Without this delay, the pet would switch constantly
    // between both animations while it follows a slow hero.
    constexpr float idleDelay = .2f;
    const char* animation = timeSinceMove < idleDelay ? "Move" : "Idle";
    if (GetFigure().GetAnimationName() != animation) GetFigure().PlayLooping(animation);
}

Routine Pet::AttackRepeatedly() {
    StartSkillCooldown();
    for (;;) {
        co_await NextStep();
        if (!hero || hero->IsDead()) continue;  // Update() removes the pet of a hero that no longer exists
        StartNextAction();
        co_await currentAction;
    }
}

void Pet::StartNextAction() {
    const bool canUseSkill = !skillCooldown.IsRunning() && HasSkill();
    if (canUseSkill) {
        StartSkillCooldown();
        Run(currentAction, PlayAttack("Skill", &Pet::UseSkill));
        return;
    }
    const bool canAttack = !attackCooldown.IsRunning() && !FindTargetsInRange().empty();
    if (canAttack) {
        StartAttackCooldown();
        Run(currentAction, Attack());
    }
}

// Pauses together with the hero's routines, so that the special attack is not always ready after a pause.
void Pet::StartSkillCooldown() { Run(skillCooldown, WaitFor(entity->DelaySkill), hero->GetRoutineGroupTag("Pet")); }

// Does not pause, because the cooldown is short.
void Pet::StartAttackCooldown() { Run(attackCooldown, WaitFor(entity->DelayAttack)); }
