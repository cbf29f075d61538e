#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/world/Routine.h"

// A roulette of abilities for level-ups in the arena. It is visible only while it runs.
class UIAbilityHud : public Component {
public:
    Image* imgIcon = nullptr;
    FIELDS(imgIcon)

    // Appears and shows random abilities one after the other.
    Routine Roll();
    // Shows the ability that the hero has learnt, and disappears after a moment.
    Routine ShowResult(int ability);

private:
    void Set(const AbilityEntity& ability);
};
