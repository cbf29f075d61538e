#pragma once
#include "battle/abilities/AbilityBase.h"

// What the player learns in a run of the campaign: it reaches his hero, is kept from level to level, and comes back
// when the run goes on.
class Ability : public AbilityBase {
public:
    // What was picked in the level counts for the run from now on. Whoever leaves before plays the level again.
    void Keep();

protected:
    void OnWake() override;

private:
    void OnInitGame();
    void OnRunGame();
    void OnAcceptAbility(ShowAbilityType) override { Teach(false); }
};
