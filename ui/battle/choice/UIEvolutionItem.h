#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// Shows one of the three branches of an ability.
class UIEvolutionItem : public Component {
public:
    Text *txtTitle = nullptr, *txtDescription = nullptr;
    Image* imgIcon = nullptr;
    Object *objBtnChoose = nullptr, *objBtnBought = nullptr, *objTouch = nullptr;
    FIELDS(txtTitle, txtDescription, imgIcon, objBtnChoose, objBtnBought, objTouch)
    ACTIONS(OnChoose)

    void ShowBranch(const AbilityEntity& ability, int branchIndex);

private:
    void OnChoose();
    void ShowDescription(const AbilityEntity& ability);

    int branch = 0;
};
