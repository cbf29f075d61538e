#include "battle/pets/ThrowingPet.h"

#include "battle/attacks/Charge.h"

COMPONENT(ThrowingPet, Pet);

void ThrowingPet::ThrowProjectile(const Template& prefab, Point targetPosition, float speed, float freezeDuration) {
    Strike strike = MakePetStrike(entity->PerDmgSkill);
    strike.Freeze = freezeDuration;
    Charge::Spawn(prefab, posSkill->WorldPosition(), strike).FlyTo(targetPosition, speed);
}
