#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/world/Routine.h"

// A roulette that shows random abilities when the hero levels up in the arena. It is visible only while it runs.
class UIAbilityHud : public Component {
public:
    Image* imgIcon = nullptr;
    FIELDS(imgIcon)

    // Shows the roulette and switches between random abilities.
    Routine SpinRoulette();
    // Shows the ability that the hero has learnt, and hides the roulette after a moment.
    Routine ShowLearntAbility(int abilityId);

private:
    void Set(const AbilityEntity& ability);
};
