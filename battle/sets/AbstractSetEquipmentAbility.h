#pragma once
#include "battle/abilities/ApplyAbility.h"
#include "battle/fighters/Hero.h"
#include "save/Tuning.h"

// Base class for the bonuses of equipment sets. The object is a child of the hero for the whole battle.
class AbstractSetEquipmentAbility : public Component {
public:
    void Init(ApplyAbility& heroAbilities) {
        host = &heroAbilities;
        hero = heroAbilities.GetComponent<Hero>();
        Apply();
    }

protected:
    // Called once at the start of the battle. Bonuses that only react to events do not need to override it.
    virtual void Apply() {}
    // Runs a routine that pauses together with the hero's abilities.
    void RunAbilityRoutine(Routine routine) { Run(std::move(routine), hero->GetRoutineGroupTag("Ability")); }

    Hero* hero = nullptr;
    ApplyAbility* host = nullptr;
};
