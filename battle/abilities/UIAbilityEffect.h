#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// The picture and name of an ability that rise from whoever has just learnt it.
class UIAbilityEffect : public Component {
public:
    Image* imgIcon = nullptr;
    Text* txtName = nullptr;
    FIELDS(imgIcon, txtName)

    void Set(const AbilityEntity& ability);

private:
    Routine PlayAnimation();
};
