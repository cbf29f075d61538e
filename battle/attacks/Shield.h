#pragma once
#include "battle/fighters/Hero.h"

// A bubble around a hero that takes his hits for a while.
class Shield : public Component {
public:
    float Hp = 0;  // what it can still take

    // The same bubble again begins anew. One that hurts strikes those around it each half second.
    void Set(Hero& hero, float hp, float duration, bool dealsDamage);
    // What is left of a hit for the hero.
    float Hit(float damage);

private:
    Routine EndAfter(float duration);
    RoutineHandle ending;
};
