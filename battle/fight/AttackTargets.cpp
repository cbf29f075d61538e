// Finds the targets of attacks.
#include "battle/fight/Human.h"
#include "battle/fight/Strike.h"

bool IsFriendlyTarget(const Collider& target, const Human* attacker) {
    auto* sideMember = target.Owner().FindComponentInParents<ISide>();
    return sideMember && sideMember->IsAllyOf(attacker);
}

std::vector<Collider*> FindAttackTargets(const Shape& shape, const Human* attacker, Layers layers, Tags tags) {
    std::vector<Collider*> colliders = Physics::FindColliders(shape, layers);
    std::erase_if(colliders, [&](Collider* collider) {
        return !tags.Intersects(collider->Tag) || IsFriendlyTarget(*collider, attacker);
    });
    return colliders;
}

std::vector<Collider*> FindHostileFighters(const Shape& shape, const Human* attacker) {
    return FindAttackTargets(shape, attacker, {LayerInt::HitEnemy, LayerInt::HitHero},
                             {ObjectTag::Enemy, ObjectTag::Hero});
}
