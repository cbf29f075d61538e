#include "battle/pets/Pet.h"

#include "battle/attacks/Bullet.h"
#include "battle/fight/Places.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Draws.h"
#include "framework/ResourceManager.h"
#include "save/Tuning.h"
#include "save/player/Pets.h"

COMPONENT(Pet)

Pet* Pet::Join(Hero& hero, int id) {
    auto* row = Base::Pet.Find(id);
    PetSave* owned = Save::Pet.Find(id);
    auto* looks = row && (owned || !hero.IsPlayer) ? ResourceManager::LoadPet(id) : nullptr;
    if (!looks) return nullptr;
    Pet* pet = looks->Make(*hero.Owner().Parent()).Get<Pet>();
    pet->hero = hero;
    pet->entity = row;
    pet->level = hero.IsPlayer ? owned->Level : MathExtension::Random(2, 9);
    pet->Owner().SetWorldPosition(FreePlaceAround(hero.Position(), pet->Radius));
    pet->fight = pet->Run(pet->Fight(), hero.TagOf("Pet"));
    return pet;
}

// ---- following ---------------------------------------------------------------------------------------------

// Once its hero has left it behind it comes to a place beside him, the faster the farther he is.
void Pet::Update() {
    if (!hero) {
        fight.Kill();
        return Owner().Destroy();
    }
    Point here = Owner().WorldPosition();
    float away = Distance(here, hero->Position());
    if (!walks && away > Radius) {
        walks = true;
        place = FreePlaceAround(hero->Position(), MathExtension::Random(1.2f, Radius - .2f)) - hero->Position();
    }
    if (walks) {
        Point goal = hero->Position() + place;
        float speed = SpeedMove * std::max(1.f, away / Radius);
        if (!isActing) LookTo(goal.X - here.X);
        Owner().SetWorldPosition(MoveTowards(here, goal, speed * Time::Delta()));
        walks = Owner().WorldPosition() != goal;
    }
    const char* pose = walks ? "Move" : "Idle";
    if (!isActing && sa->Move() != pose) sa->Play(pose, true);
}

// ---- fighting ----------------------------------------------------------------------------------------------

// Whenever it is free, it does the first that fits. All of this stands still with its hero.
Routine Pet::Fight() {
    RoutineHandle skillRests = Run(Rest(entity->DelaySkill), hero->TagOf("Pet"));
    for (;;) {
        isActing = false;
        co_await NextStep();
        if (hero->IsDead()) continue;
        if (!skillRests.IsRunning() && HasSkill()) {
            skillRests = Run(Rest(entity->DelaySkill), hero->TagOf("Pet"));
            isActing = true;
            co_await Skill();
        } else if (!attackRests.IsRunning() && !Targets().empty()) {
            RestFromAttack();
            isActing = true;
            co_await Attack();
        }
    }
}

void Pet::RestFromAttack() {
    attackRests.Kill();
    attackRests = Run(Rest(entity->DelayAttack));
}

Routine Pet::Skill() {
    auto trick = sa->Play("Skill");
    co_await trick.Until("attack");
    if (Collider* target = FaceTarget()) SkillEvent(*target);
    co_await trick;
}

Routine Pet::Attack() {
    FaceTarget();
    auto shot = sa->Play("Attack");
    co_await shot.Until("attack");
    if (Collider* target = FaceTarget()) Shoot(*target);
    co_await shot;
}

void Pet::Shoot(Collider& target) {
    constexpr float speed = 22;
    Point from = posAttack->WorldPosition();
    auto& shot = *Pool::Spawn<Bullet>(*bullet, World::Scene());
    shot.Owner().SetWorldPosition(from);
    shot.Set(Blow(), 1);
    shot.Fly((target.Owner().WorldPosition() - from).Degrees(), speed);
}

std::vector<Collider*> Pet::Targets() const {
    return FindTargets(Shape::Circle(Owner().WorldPosition(), entity->Range), hero);
}

Collider* Pet::FaceTarget() {
    auto found = Targets();
    if (found.empty()) return nullptr;
    LookTo(found[0]->Owner().WorldPosition().X - Owner().WorldPosition().X);
    return found[0];
}

Strike Pet::Blow(float power) const {
    float percent = entity->BaseStat(Stat::Dmg) + float(level) * entity->PerLevelUpStat(Stat::Dmg);
    return {.Agent = ObjectTag::Hero,
            .Source = hero.Get(),
            .Damage = {.Value = percent / 100 * hero->Dmg * power},
            .ToHero = Tuning().Pet_DmgToPlayerMul};
}
