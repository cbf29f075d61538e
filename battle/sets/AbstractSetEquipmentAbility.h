#pragma once
#include "battle/abilities/ApplyAbility.h"
#include "battle/fighters/Hero.h"
#include "save/Tuning.h"

// What a set of gear does for a hero while enough of its pieces are worn. It hangs below him for the whole battle.
class AbstractSetEquipmentAbility : public Component {
public:
    void Init(ApplyAbility& abilityHost) {
        host = &abilityHost;
        hero = abilityHost.Get<Hero>();
        Apply();
    }

protected:
    // It begins. Those that only answer to events have nothing to do here.
    virtual void Apply() {}
    // Stands still while the hero's abilities do.
    void RunPausedWithHero(Routine routine) { Run(std::move(routine), hero->GetTag("Ability")); }

    Hero* hero = nullptr;
    ApplyAbility* host = nullptr;
};
