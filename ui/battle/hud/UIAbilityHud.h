#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/world/Routine.h"

// Level-ups in the arena leave no time to choose: abilities roll by, and the player learns the one at which they stop.
class UIAbilityHud : public Component {
public:
    Image* imgIcon = nullptr;
    FIELDS(imgIcon)

    // LevelUpComplete tells when it is over.
    void LevelUp();

private:
    Routine Roll();
    void Set(const AbilityEntity& ability);
};
