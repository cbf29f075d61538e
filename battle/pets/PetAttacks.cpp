// How pets attack. The effect of an attack starts at the "attack" event of its animation.
#include "battle/attacks/Bullet.h"
#include "battle/pets/Pet.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"

Routine Pet::PlayAttack(std::string animation, AttackEffect effect) {
    const std::vector<Collider*> targets = FindTargetsInRange();
    const Ref<Collider> target = targets.empty() ? nullptr : targets.front();
    Point lastTargetPosition = target ? target->Owner().WorldPosition() : Owner().WorldPosition();
    if (target) FaceTowards(lastTargetPosition.X - Owner().WorldPosition().X);
    AnimationPlayback playback = GetFigure().Play(animation);
    co_await playback.WaitForEvent("attack");
    if (target) lastTargetPosition = target->Owner().WorldPosition();
    if (hero) (this->*effect)(lastTargetPosition);
    co_await playback;
}

void Pet::Shoot(Point targetPosition) {
    constexpr float speed = 22;
    const Point startPosition = posAttack->WorldPosition();
    auto& shot = *Pool::Spawn<Bullet>(*bullet, World::GetScene());
    shot.Owner().SetWorldPosition(startPosition);
    shot.Set(MakePetStrike(), /*maxHits=*/1);
    shot.Fly((targetPosition - startPosition).AngleDegrees(), speed);
}

std::vector<Collider*> Pet::FindTargetsInRange() const {
    return FindHostileFighters(Shape::MakeCircle(Owner().WorldPosition(), entity->Range), hero);
}

Strike Pet::MakePetStrike(float damageFactor) const {
    // Share of the hero's damage in percent.
    const float damagePercentage = entity->BaseStat(Stat::Dmg) + float(level) * entity->PerLevelUpStat(Stat::Dmg);
    return {.Agent = ObjectTag::Hero,
            .Source = hero.Get(),
            .Damage = {.Value = damagePercentage / 100 * hero->Dmg * damageFactor},
            .ToHero = Tuning().Pet_DmgToPlayerMul};
}
