#pragma once
#include "battle/Hero.h"
#include "battle/abilities/AbstractAbility.h"

// A hero's own ability that goes on around him for a while. All of it ends when he falls.
class LastingAbility : public AbilityCycle {
protected:
    void OnWake() override;
    RoutineHandle KeepUp(Routine routine);

    // The object goes back to the pool with the hold, however the routine that keeps it ends.
    static Hold Lent(Object& o);

private:
    void OnDieHero(const HeroDieData& death);

    std::vector<RoutineHandle> kept;
};
