#pragma once
#include "battle/fight/Human.h"

// Whether a hero who has locked on to somebody can stay with him: he is still there, can be hit and is near enough.
inline bool CanKeepTarget(const Human& hero, const Human* target, float maxDistance) {
    return target && !target->IsDead() && target->clHit->IsActive() &&
           Distance(target->Position(), hero.Position()) <= maxDistance;
}
