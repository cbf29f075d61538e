#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// Shows the icon and name of a new ability above the hero.
class UIAbilityEffect : public Component {
public:
    Image* imgIcon = nullptr;
    Text* txtName = nullptr;
    FIELDS(imgIcon, txtName)

    void Set(const AbilityEntity& ability);

private:
    Routine PlayAnimation();
};
