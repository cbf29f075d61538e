#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"

// The picture of an ability that rises from whoever has just learnt it.
class UIAbilityEffect : public Component {
public:
    Image* imgIcon = nullptr;
    FIELDS(imgIcon)

    void Set(const AbilityEntity& ability);

private:
    Routine Rise();
};
