#pragma once
#include "battle/abilities/AbstractAbility.h"
#include "battle/fighters/Hero.h"

// A hero's own ability that goes on around him for a while. All of it ends when he falls.
class LastingAbility : public AbilityCycle {
protected:
    void OnWake() override;
    // Runs on to its end, also while he may not begin anything new.
    void KeepUp(Routine routine);

private:
    void OnDieHero(const HeroDieData& death);

    std::vector<RoutineHandle> kept;
};
