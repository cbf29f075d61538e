#pragma once
#include <map>
#include <string>

#include "app/workshop/scripts/attacks/SoloFight.h"

// An attack, and the time that a person has and needs to avoid it.
struct MeasuredAttack {
    AttackHit Hit;
    int AvailableSteps = 0;  // from the first sign to the hit
    int NeededSteps = 0;     // to react and to walk out of the attack

    int GetMargin() const { return AvailableSteps - NeededSteps; }
    bool IsAvoidable() const { return GetMargin() >= 0; }
};
using AttacksByName = std::map<std::string, MeasuredAttack>;

// Lets the enemy fight alone against a training dummy in several situations. Returns its attacks, each in the situation
// with the smallest margin.
AttacksByName MeasureAttacks(const EnemyEntity& enemy);
