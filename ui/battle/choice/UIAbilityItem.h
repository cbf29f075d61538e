#pragma once
#include "battle/abilities/Cards.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/ads/StatusADSButton.h"
#include "ui/battle/choice/SupportUltimateAbilityHUD.h"
#include "ui/battle/choice/UltimateStarsAbility.h"

ENUM(AbilityItemStatus,
     None,    // cannot be taken
     Free,    // can be taken for free
     Ads,     // can be taken as a second card, for watching an ad or for diamonds
     Bought)  // already taken

// Clear names for the members of AbilityItemStatus.
namespace CardStatus {
constexpr AbilityItemStatus Unavailable = AbilityItemStatus::None;
constexpr AbilityItemStatus Free = AbilityItemStatus::Free;
constexpr AbilityItemStatus SecondChoice = AbilityItemStatus::Ads;
constexpr AbilityItemStatus Taken = AbilityItemStatus::Bought;
}  // namespace CardStatus

// A card that offers the next upgrade of an ability: a level, a branch or the ultimate.
class UIAbilityItem : public Component {
public:
    Text *txtTitle = nullptr, *txtDescription = nullptr, *txtGet = nullptr, *txtDiamond = nullptr;
    Text* txtLevel = nullptr;    // the next level; nullptr if the card shows stars instead
    Object* objTouch = nullptr;  // turns the whole card into a button; active while the card is free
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

    // Shows a card that the player can take for free. `isPaidWithDiamonds` selects how the player pays for a second
    // card: with diamonds if true, by watching an ad if false.
    void ShowCard(const Cards::Card& card, bool isPaidWithDiamonds);
    // Changes the status and shows the matching button. After taking the card, also call UpdateDisplayedLevel() as soon
    // as the ability has its new level.
    void SetStatus(AbilityItemStatus newStatus);
    void Set(AbilityItemStatus newStatus) { SetStatus(newStatus); }
    AbilityItemStatus GetStatus() const { return status; }
    // Shows the next level of the ability, or the current level if the card is taken.
    void UpdateDisplayedLevel();

private:
    void OnGet();
    void OnAds();
    Object& FreeButton() const { return *objBtnGet; }
    Object& SecondChoiceButton() const { return *objBtnAds; }
    Object& TakenMark() const { return *objBtnBought; }
    Object& UnavailableShade() const { return *objPassed; }
    void ShowFrame();
    std::string GetFrameName() const;
    void ShowLabels();
    void ShowAbilityIcons();
    void ShowDescription();
    void ShowUltimatesItHelpsUnlock();
    void ShowButtonTexts(bool isPaidWithDiamonds);

    AbilityItemStatus status = AbilityItemStatus::None;
    bool isUltimate = false, isBranch = false;  // whether the card offers the ultimate or a branch
};
