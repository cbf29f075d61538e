#pragma once
#include "battle/fight/Human.h"

// Whether a hero can continue to attack the same target. The target must be alive, able to be hit, and within
// `maxDistance`.
inline bool CanKeepTarget(const Human& hero, const Human* target, float maxDistance) {
    return target && !target->IsDead() && target->IsWithinReachOfAttacks() &&
           Distance(target->Position(), hero.Position()) <= maxDistance;
}
