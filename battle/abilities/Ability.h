#pragma once
#include "battle/abilities/AbilityBase.h"

// What the player learns in a run of the campaign. Here, and only here, the picks of his hero and those of the run that
// is kept are copied to each other.
class Ability : public AbilityBase {
public:
    // The run goes on with what the hero has learnt by now. Whoever leaves before plays the level again without it.
    void Keep();

protected:
    void OnWake() override;

private:
    void OnInitGame();
    void OnRunGame();
    void OnAcceptAbility(ShowAbilityType) override { Teach(false); }
    // The hero can do again what he could when the run was kept.
    void GiveBack();
};
