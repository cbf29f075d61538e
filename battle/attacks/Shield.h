#pragma once
#include "battle/fighters/Hero.h"

// A bubble that absorbs damage to a hero for a while.
class Shield : public Component {
public:
    float Hp = 0;  // remaining damage that it can absorb

    // Starts or restarts the shield. If `dealsDamage` is true, it also damages targets around the hero repeatedly.
    void Set(Hero& protectedHero, float maxAbsorbedDamage, float duration, bool dealsDamage = false);
    // Absorbs damage and returns the damage that is left for the hero.
    float Hit(float incomingDamage);

private:
    static void StartDamageArea(Overlap& damageArea, Hero& attacker);
    Routine EndAfter(float duration);
    RoutineHandle expiry;
};
