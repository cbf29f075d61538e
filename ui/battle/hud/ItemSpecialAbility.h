#pragma once
#include "battle/items/SpecialAbilityZB.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"

// A button that uses a special item. Shows the number of remaining items and the cooldown.
class ItemSpecialAbility : public Component {
public:
    SpecialItemType Kind{};
    Image* imgCooldown = nullptr;
    Text* txtStack = nullptr;
    Object* AdsIcon = nullptr;  // icon of an ad; visible if no item is left
    FIELDS(Kind, imgCooldown, txtStack, AdsIcon)
    ACTIONS(OnClickUseItem)

protected:
    void OnEnable() override;
    void Update() override;

private:
    void OnClickUseItem();
    void ShowItemCount(int count);

    Ref<SpecialAbilityZB> item;
    int shownCount = -1;  // displayed number of items
};
