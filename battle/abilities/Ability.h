#pragma once
#include <map>

#include "framework/Events.h"

// What the player learns in a run of the campaign: it reaches his hero, is kept from level to level, and comes back
// when the run goes on.
class Ability : public Component {
public:
    // The hero learns all that he has not been taught yet.
    void Teach(bool silently);
    // What was picked in the level counts for the run from now on. Whoever leaves before plays the level again.
    void Keep();

protected:
    void OnWake() override;

private:
    void OnInitGame();
    void OnRunGame();
    void OnAcceptAbility(ShowAbilityType) { Teach(false); }
    void OnForceApplyAbility(int index);
    void OnMerge(const AbilityEntity& merged);

    // His own ability and that of his weapon, which nobody has to pick.
    void AddOwn();

    std::map<int, int> taught;  // levels, by ability
};
