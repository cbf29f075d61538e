#include "battle/pets/Pet.h"

#include "battle/attacks/Bullet.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "framework/ResourceManager.h"
#include "save/Tuning.h"
#include "save/player/Pets.h"

COMPONENT(Pet)

Pet* Pet::SpawnFor(Hero& hero, int petId) {
    auto* petEntity = Base::Pet.Find(petId);
    PetSave* ownedPet = Save::Pet.FindPet(petId);
    if (!petEntity || (hero.IsPlayer && !ownedPet)) return nullptr;
    auto* prefab = ResourceManager::LoadPet(petId);
    if (!prefab) return nullptr;
    Pet* pet = prefab->Instantiate(*hero.Owner().Parent()).GetComponent<Pet>();
    pet->hero = hero;
    pet->entity = petEntity;
    constexpr int minLevel = 2, maxLevel = 9;  // level range for the pets of bots
    pet->level = hero.IsPlayer ? ownedPet->Level : MathExtension::Random(minLevel, maxLevel);
    pet->Owner().SetWorldPosition(GetFreePositionAround(hero.Position(), pet->Radius));
    pet->Run(pet->fightRoutine, pet->AttackRepeatedly(), hero.GetTag("Pet"));
    return pet;
}

// Follows the hero as soon as the distance exceeds `Radius`.
void Pet::Update() {
    if (!hero) {
        fightRoutine.Kill();
        Owner().Destroy();
        return;
    }
    Point position = Owner().WorldPosition();
    timeSinceMove += Time::Delta();
    if (Distance(position, hero->Position()) > Radius) {
        Point destination = GetFreePositionAround(hero->Position(), Vec{0, Radius - .2f});
        Owner().SetWorldPosition(MoveTowards(position, destination, SpeedMove * Time::Delta()));
        if (!currentAction.IsRunning()) FaceTowards(hero->Position().X - position.X);
        timeSinceMove = 0;
    }
    // Seconds without movement until the idle animation starts. Avoids flickering behind a slow hero.
    constexpr float idleDelay = .2f;
    const char* pose = timeSinceMove < idleDelay ? "Move" : "Idle";
    if (!currentAction.IsRunning() && sa->GetAnimationName() != pose) sa->PlayLooping(pose);
}

// Uses the special attack if it is ready, otherwise the normal attack. During a pause, the pet finishes its current
// attack but does not start a new one.
Routine Pet::AttackRepeatedly() {
    RoutineHandle skillCooldown;
    Run(skillCooldown, WaitFor(entity->DelaySkill), hero->GetTag("Pet"));
    for (;;) {
        co_await NextStep();
        if (hero->IsDead()) continue;
        if (!skillCooldown.IsRunning() && HasSkill()) {
            Run(skillCooldown, WaitFor(entity->DelaySkill), hero->GetTag("Pet"));
            Run(currentAction, Skill());
        } else if (!attackCooldown.IsRunning() && !FindTargetsInRange().empty()) {
            StartAttackCooldown();
            Run(currentAction, Attack());
        }
        co_await currentAction;
    }
}

void Pet::StartAttackCooldown() { Run(attackCooldown, WaitFor(entity->DelayAttack)); }

Routine Pet::Skill() { return PlayActionAnimation("Skill", &Pet::PerformSkill); }
Routine Pet::Attack() { return PlayActionAnimation("Attack", &Pet::Shoot); }

Routine Pet::PlayActionAnimation(std::string animation, void (Pet::*action)(Point)) {
    auto visibleTargets = FindTargetsInRange();
    Ref<Collider> target = visibleTargets.empty() ? nullptr : visibleTargets[0];
    Point targetPosition = (target ? target->Owner() : Owner()).WorldPosition();
    if (target) FaceTowards(targetPosition.X - Owner().WorldPosition().X);
    auto playback = sa->Play(animation);
    co_await playback.WaitForEvent("attack");
    if (target) targetPosition = target->Owner().WorldPosition();
    if (hero) (this->*action)(targetPosition);
    co_await playback;
}

void Pet::Shoot(Point targetPosition) {
    constexpr float speed = 22;
    Point start = posAttack->WorldPosition();
    auto& shot = *Pool::Spawn<Bullet>(*bullet, World::GetScene());
    shot.Owner().SetWorldPosition(start);
    shot.Set(MakePetStrike(), 1);
    shot.Fly((targetPosition - start).AngleDegrees(), speed);
}

std::vector<Collider*> Pet::FindTargetsInRange() const {
    return FindHostileFighters(Shape::MakeCircle(Owner().WorldPosition(), entity->Range), hero);
}

Strike Pet::MakePetStrike(float damageFactor) const {
    float percent = entity->BaseStat(Stat::Dmg) + float(level) * entity->PerLevelUpStat(Stat::Dmg);
    return {.Agent = ObjectTag::Hero,
            .Source = hero.Get(),
            .Damage = {.Value = percent / 100 * hero->Dmg * damageFactor},
            .ToHero = Tuning().Pet_DmgToPlayerMul};
}
