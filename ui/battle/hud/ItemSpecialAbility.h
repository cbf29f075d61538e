#pragma once
#include "battle/items/SpecialAbilityZB.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// The button of one special item: how many are left, and how long it still rests.
class ItemSpecialAbility : public Component {
public:
    SpecialItemType Kind{};
    Image* imgCooldown = nullptr;
    Text* txtStack = nullptr;
    Object* AdsIcon = nullptr;  // seen when none is left
    FIELDS(Kind, imgCooldown, txtStack, AdsIcon)
    ACTIONS(OnClickUseItem)

protected:
    void OnEnable() override;
    void Update() override;

private:
    void OnClickUseItem();
    void ShowStack(int count);

    Ref<SpecialAbilityZB> item;
    int stack = -1;  // as shown
};
