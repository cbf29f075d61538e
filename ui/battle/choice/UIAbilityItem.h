#pragma once
#include "battle/abilities/Cards.h"
#include "engine/screen/Image.h"
#include "engine/screen/Text.h"
#include "panels/ads/StatusADSButton.h"
#include "ui/battle/choice/SupportUltimateAbilityHUD.h"
#include "ui/battle/choice/UltimateStarsAbility.h"

// What the player can do with a card.
enum class CardStatus {
    Unavailable,   // nothing, because the player has taken other cards
    Free,          // take the card for free
    SecondChoice,  // take the card in addition to the first one, for an ad or for diamonds
    Taken          // nothing, because the player has already taken the card
};
// The established names of these values, in the same order.
ENUM(AbilityItemStatus, None, Free, Ads, Bought)

// How the player pays for a second card.
enum class SecondCardPrice { Ad, Diamonds };

// A card that offers the next upgrade of an ability: a level, a branch or the ultimate.
class UIAbilityItem : public Component {
public:
    Text *txtTitle = nullptr, *txtDescription = nullptr, *txtGet = nullptr, *txtDiamond = nullptr;
    Text* txtLevel = nullptr;  // the next level; nullptr if the card shows stars instead
    Object* objTouch = nullptr;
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

    // Shows a card that the player can take for free, or later as a second card for `secondCardPrice`.
    void ShowCard(const Cards::Card& card, SecondCardPrice secondCardPrice);
    // Changes the status and shows the matching button. After taking the card, also call UpdateDisplayedLevel() as soon
    // as the ability has its new level.
    void SetStatus(CardStatus newStatus);
    void Set(AbilityItemStatus newStatus) { SetStatus(CardStatus(newStatus)); }
    CardStatus GetStatus() const { return status; }
    // Shows the next level of the ability, or the current level if the card is taken.
    void UpdateDisplayedLevel();

private:
    void TakeForFree();
    void OnGet() { TakeForFree(); }
    void TakeAsSecondChoice();
    void OnAds() { TakeAsSecondChoice(); }

    // Clear names for the parts of the card.
    Text& Title() const { return *txtTitle; }
    Text& Description() const { return *txtDescription; }
    Object& NewLabel() const { return *objNewLabel; }
    Object& BranchLabel() const { return *objEvolutionLabel; }
    Object& UltimateLabel() const { return *objUltimateLabel; }
    UltimateStarsAbility& LevelStars() const { return *starsAbility; }
    Text* LevelNumber() const { return txtLevel; }
    Object& Background() const { return *imgFrame; }
    Image& Frame() const { return *imgRarity; }
    Object& Glow() const { return *objLightBorder; }
    Image& StyleIcon() const { return *imgFrameLabel_Style; }  // attack or defense
    Image& AbilityIcon() const { return *imgIcon; }
    Object& MergedAbilityBadge() const { return *objMerge; }
    Image& MergedAbilityIcon() const { return *imgMerged; }
    SupportUltimateAbilityHUD& SupportedUltimates() const { return *supportSupremeAbilityHUD; }
    // The following parts depend on the status.
    Object& CardButton() const { return *objTouch; }  // the whole card
    Object& FreeButton() const { return *objBtnGet; }
    Text& FreeButtonLabel() const { return *txtGet; }
    Object& SecondChoiceButton() const { return *objBtnAds; }
    StatusADSButton& AdLabel() const { return *objAds; }  // on SecondChoiceButton()
    Object& DiamondPrice() const { return *objPrice; }    // on SecondChoiceButton(), instead of AdLabel()
    Text& DiamondPriceNumber() const { return *txtDiamond; }
    Object& TakenMark() const { return *objBtnBought; }
    Object& UnavailableShade() const { return *objPassed; }

    void ShowFrame();
    std::string GetFrameName() const;
    void ShowLabels();
    void ShowAbilityIcons();
    void ShowDescription();
    void ShowUltimatesItHelpsUnlock();
    void ShowButtonTexts(SecondCardPrice secondCardPrice);

    CardStatus status = CardStatus::Unavailable;
    bool isUltimate = false, isBranch = false;  // whether the card offers the ultimate or a branch
};
