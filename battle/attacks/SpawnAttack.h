#pragma once
#include "battle/attacks/AttackAppearance.h"
#include "battle/fight/Strike.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

// Spawns an attack, such as a blast or a bomb, that applies the damage and all other effects of `strike` to its
// targets. `Attack` is the component of the template that attacks. `size` scales the spawned object.
template <std::derived_from<Strike> Attack>
Attack& SpawnAttack(const Template& attackTemplate, Point position, const Strike& strike, float size) {
    Attack& attack = *Pool::Spawn<Attack>(attackTemplate, World::GetScene());
    attack.Owner().SetWorldPosition(position);
    attack.Owner().Scale = {size, size};
    static_cast<Strike&>(attack) = strike;
    UpdateAttackAppearance(attack.Owner(), strike);
    return attack;
}
