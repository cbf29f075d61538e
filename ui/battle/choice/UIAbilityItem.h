#pragma once
#include "battle/abilities/Cards.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/ads/StatusADSButton.h"
#include "ui/battle/choice/SupportUltimateAbilityHUD.h"
#include "ui/battle/choice/UltimateStarsAbility.h"

ENUM(AbilityItemStatus,
     None,    // cannot be taken any more
     Free,    // can be taken for free
     Ads,     // can be taken as a second card, for an ad or diamonds
     Bought)  // taken

// Shows a card: an ability and what its next step does.
class UIAbilityItem : public Component {
public:
    Text *txtTitle = nullptr, *txtDescription = nullptr, *txtGet = nullptr, *txtDiamond = nullptr;
    Text* txtLevel = nullptr;    // the next level; nullptr if the card shows stars instead
    Object* objTouch = nullptr;  // makes the whole card a button while it is free
    Image *imgRarity = nullptr, *imgIcon = nullptr, *imgMerged = nullptr;
    Image* imgFrameLabel_Style = nullptr;  // icon for attack or defense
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

    Cards::Card Offer;

    // Shows a card. `costsDiamonds` is the price of a second card: diamonds if true, an ad if false.
    void Set(const Cards::Card& card, bool costsDiamonds);
    // Shows the buttons for this status.
    void Set(AbilityItemStatus newStatus);
    AbilityItemStatus GetStatus() const { return status; }
    // Updates the stars or the level after the player has taken the card.
    void ShowLevel();

private:
    void OnGet();
    void OnAds();

    AbilityItemStatus status = AbilityItemStatus::None;
    bool isUltimate = false;
};
