// How a rotating ring damages the targets within its radius. Each part of the ring strikes once per rotation.
#include "battle/attacks/RotatingRing.h"
#include "battle/fight/Human.h"
#include "battle/fight/StrikingAttack.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"

// Strikes each time the next part has reached the position that the previous part had at the last strike.
void RotatingRing::StrikeAtPartIntervals(float rotatedDegrees) {
    const float angleBetweenParts = 360 / float(parts.size());
    angleSinceStrike += std::abs(rotatedDegrees);
    if (angleSinceStrike > angleBetweenParts) {
        angleSinceStrike = 0;
        StrikeWholeArea();
    }
}

void RotatingRing::StrikeWholeArea() {
    bool hasHitBox = false;
    bool hasHitFighter = false;
    const StrikingAttackScope attack(Owner());
    const Shape reach = MakeWorldShape(Owner(), radius);
    for (Collider* target : FindAttackTargets(reach, attacker, AttackLayersWithDecoys, AttackTagsWithDecoys)) {
        const bool isStillActive = target->IsActive();  // false if a previous hit in this loop has removed the target
        if (!isStillActive) continue;
        const bool isBox = target->Tag == ObjectTag::Box;
        if (isBox) hasHitBox = true;
        else hasHitFighter = true;
        strikeFactory().ApplyTo(*target, Owner().WorldPosition());
        OnHitEvent(*target);
    }
    PlayHitSound(hasHitFighter, hasHitBox);
}

// Plays the sound of a hit fighter, but not shortly after another sound. Broken boxes play their own sound.
void RotatingRing::PlayHitSound(bool hasHitFighter, bool hasHitBox) {
    constexpr double minSoundInterval = .3;  // seconds
    const bool isSoundDue = Time::Now() - lastSoundTime >= minSoundInterval;
    if (!isSoundDue) return;
    if (hasHitFighter) Sound::Play("Hit", Owner());
    if (hasHitFighter || hasHitBox) lastSoundTime = Time::Now();
}
