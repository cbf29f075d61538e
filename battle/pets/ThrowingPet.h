#pragma once
#include "battle/pets/Pet.h"

// A pet whose special attack throws a projectile that explodes where the target is.
class ThrowingPet : public Pet {
public:
    Object* posSkill = nullptr;  // start of the projectile
    FIELDS(posSkill)

protected:
    void ThrowProjectile(const Template& prefab, Point targetPosition, float speed, float freezeDuration = 0);
};
