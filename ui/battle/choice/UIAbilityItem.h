#pragma once
#include "content/battle/Ability.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/ads/StatusADSButton.h"
#include "ui/battle/choice/SupportUltimateAbilityHUD.h"
#include "ui/battle/choice/UltimateStarsAbility.h"

ENUM(AbilityItemStatus,
     None,    // passed over
     Free,    // can be taken
     Ads,     // can be had as one more, for an ad or for diamonds
     Bought)  // taken

// A card of a choice: one ability, and what taking it would do.
class UIAbilityItem : public Component {
public:
    Text *txtTitle = nullptr, *txtDescription = nullptr, *txtGet = nullptr, *txtDiamond = nullptr;
    Text* txtLevel = nullptr;    // the level that it would have; only where cards count them
    Object* objTouch = nullptr;  // all of a free card is its button
    Image *imgRarity = nullptr, *imgIcon = nullptr, *imgMerged = nullptr;
    Image* imgFrameLabel_Style = nullptr;  // attack or defence: the row of learnt abilities in which it takes room
    Object *imgFrame = nullptr, *objLightBorder = nullptr, *objMerge = nullptr, *objPassed = nullptr;
    Object *objNewLabel = nullptr, *objEvolutionLabel = nullptr, *objUltimateLabel = nullptr;
    Object *objBtnGet = nullptr, *objBtnAds = nullptr, *objBtnBought = nullptr;
    StatusADSButton* objAds = nullptr;
    Object* objPrice = nullptr;
    UltimateStarsAbility* starsAbility = nullptr;
    SupportUltimateAbilityHUD* supportSupremeAbilityHUD = nullptr;
    FIELDS(txtTitle, txtLevel, objTouch, txtDescription, txtGet, txtDiamond, imgRarity, imgIcon, imgMerged, imgFrame,
           imgFrameLabel_Style, objLightBorder, objMerge, objPassed, objNewLabel, objEvolutionLabel, objUltimateLabel,
           objBtnGet, objBtnAds, objBtnBought, objAds, objPrice, starsAbility, supportSupremeAbilityHUD)
    ACTIONS(OnGet, OnAds)

    const AbilityEntity* Entity = nullptr;
    const AbilityEntity* Merged = nullptr;  // what would be given up for its ultimate

    // As one more card it costs diamonds, or else an ad.
    void Set(const AbilityEntity& ability, bool costsDiamonds);
    // Which of its buttons can be seen.
    void Set(AbilityItemStatus status);
    AbilityItemStatus Status() const { return status; }
    // The stars, or the level, as they are now that it was taken.
    void ShowLevel();
    // Another card has just taken away what this one offers.
    bool IsGone() const;

private:
    void OnGet();
    void OnAds();

    AbilityItemStatus status = AbilityItemStatus::None;
    bool isUltimate = false;
};
