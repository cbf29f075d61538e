#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "ui/battle/AbilityIcons.h"

ENUM(AbilityItemStatus, None, Free, Ads, Bought)

// A card of a choice: one ability, and what taking it would do.
class UIAbilityItem : public Component {
public:
    Text *txtTitle = nullptr, *txtDescription = nullptr, *txtGet = nullptr, *txtDiamond = nullptr;
    Image *imgRarity = nullptr, *imgIcon = nullptr;
    Object *imgFrame = nullptr, *objLightBorder = nullptr, *objEvolutionLabel = nullptr;
    Object *objBtnGet = nullptr, *objBtnAds = nullptr, *objBtnBought = nullptr;
    UltimateStarsAbility* starsAbility = nullptr;
    SupportUltimateAbilityHUD* supportSupremeAbilityHUD = nullptr;
    FIELDS(txtTitle, txtDescription, txtGet, txtDiamond, imgRarity, imgIcon, imgFrame, objLightBorder,
           objEvolutionLabel, objBtnGet, objBtnAds, objBtnBought, starsAbility, supportSupremeAbilityHUD)
    ACTIONS(OnGet, OnAds)

    const AbilityEntity* Entity = nullptr;
    const AbilityEntity* Merged = nullptr;  // what would be given up for its ultimate

    void Set(const AbilityEntity& ability);
    // Which of its buttons can be seen.
    void Set(AbilityItemStatus status);
    AbilityItemStatus Status() const { return status; }
    // The stars as they are now that it was taken.
    void ShowLevel();

private:
    void OnGet();
    void OnAds();

    AbilityItemStatus status = AbilityItemStatus::None;
};
