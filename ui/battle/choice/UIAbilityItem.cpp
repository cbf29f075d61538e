// A card that offers the next upgrade of an ability: a new level, a branch (also called evolution) or the ultimate.
// Each of them has its own frame, label and description.
//
// The status of the card determines its button: the player can take the card for free or as a second choice, or has
// already taken it.
#include "ui/battle/choice/UIAbilityItem.h"

#include "engine/device/Language.h"
#include "engine/world/Template.h"
#include "framework/Texts.h"
#include "save/Tuning.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/AbilityRarity.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

COMPONENT(UIAbilityItem);

namespace {
// Returns the ability's style as it appears in the names of pictures.
std::string GetStyleName(const AbilityEntity& ability) {
    return ability.Style == AbilityStyle::Attack ? "attack" : "defense";
}

// Returns the level that the card offers, or the current level if the player has taken the card. Returns an empty
// string for new abilities.
std::string GetLevelText(int abilityLevel, bool isTaken) {
    const int shownLevel = isTaken ? abilityLevel : abilityLevel + 1;
    return abilityLevel > 0 ? Tr("Lv.{0}", shownLevel) : "";
}
}  // namespace

void UIAbilityItem::ShowCard(const Cards::Card& card, SecondCardPrice secondCardPrice) {
    Offer = card;
    isUltimate = Cards::DoesNextUpgradeUnlockUltimate(*card.Ability);
    isBranch = !isUltimate && Cards::DoesNextUpgradeUnlockBranch(*card.Ability);
    SetStatus(CardStatus::Free);
    ShowFrame();
    ShowLabels();
    ShowAbilityIcons();
    ShowDescription();
    ShowUltimatesItHelpsUnlock();
    ShowButtonTexts(secondCardPrice);
    UpdateDisplayedLevel();
}

// Returns the name of the card's frame. The name also selects the colors of the card.
std::string UIAbilityItem::GetFrameName() const {
    if (isUltimate) return "ultimate";
    return isBranch ? "evolution" : GetStyleName(*Offer.Ability);
}

void UIAbilityItem::ShowFrame() {
    const AbilityEntity& ability = *Offer.Ability;
    const std::string frameName = GetFrameName();
    Template::ApplyStyle(Background(), "card-" + frameName);
    Frame().SetPicture("Frame/" + frameName);
    if (auto* rarity = GetComponent<AbilityRarity>()) rarity->ShowRarityOf(ability);
    StyleIcon().SetPicture("Style/" + GetStyleName(ability));
    Glow().SetActive(isUltimate || isBranch);
}

void UIAbilityItem::ShowLabels() {
    const bool isNewAbility = Cards::GetAbilityLevel(*Offer.Ability) == 0 && !Offer.Ability->HasOnlyInstantEffect();
    NewLabel().SetActive(isNewAbility);
    BranchLabel().SetActive(isBranch);
    UltimateLabel().SetActive(isUltimate);
}

void UIAbilityItem::ShowAbilityIcons() {
    const AbilityEntity* mergedAbility = Offer.MergedAbility;
    AbilityIcon().SetPicture(isUltimate ? AbilityDisplay::GetUltimateIconName(*Offer.Ability, mergedAbility)
                                        : AbilityDisplay::GetIconName(*Offer.Ability));
    MergedAbilityBadge().SetActive(mergedAbility);
    if (mergedAbility) MergedAbilityIcon().SetPicture(AbilityDisplay::GetIconName(*mergedAbility));
}

void UIAbilityItem::ShowDescription() {
    const AbilityEntity& ability = *Offer.Ability;
    const bool showsLevelNumber = LevelNumber() != nullptr;
    Title().SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
    Description().SetText(AbilityDisplay::GetNextUpgradeDescription(ability, Offer.MergedAbility, showsLevelNumber));
}

// Shows the attacks that need this ability for their ultimate.
void UIAbilityItem::ShowUltimatesItHelpsUnlock() {
    std::vector<const AbilityEntity*> supportedAttacks;
    if (!isUltimate) supportedAttacks = Cards::GetAttacksSupportedBy(*Offer.Ability);
    SupportedUltimates().Show(supportedAttacks);
}

// Sets the texts of both buttons: the one that takes the card for free, and the one that takes it as a second choice.
void UIAbilityItem::ShowButtonTexts(SecondCardPrice secondCardPrice) {
    constexpr const char *evolveTerm = "Elvolve", *chooseTerm = "Choose";  // established text keys
    const char* const actionTerm = isBranch ? evolveTerm : chooseTerm;
    FreeButtonLabel().SetTerm(actionTerm);
    AdLabel().defaultText->SetTerm(actionTerm);
    AdLabel().Owner().SetActive(secondCardPrice == SecondCardPrice::Ad);
    DiamondPrice().SetActive(secondCardPrice == SecondCardPrice::Diamonds);
    DiamondPriceNumber().SetText(MathExtension::Show(double(Tuning().CollectAbility)));
}

// Each card shows the level as stars, and some cards also as a number.
void UIAbilityItem::UpdateDisplayedLevel() {
    const int level = Cards::GetAbilityLevel(*Offer.Ability);
    const bool isTaken = status == CardStatus::Taken;
    LevelStars().Set(level, Offer.Ability->Max, /*isNextStarBlinking=*/!isTaken, isUltimate);
    if (LevelNumber()) LevelNumber()->SetText(GetLevelText(level, isTaken));
}

void UIAbilityItem::SetStatus(CardStatus newStatus) {
    status = newStatus;
    CardButton().SetActive(status == CardStatus::Free);
    FreeButton().SetActive(status == CardStatus::Free);
    SecondChoiceButton().SetActive(status == CardStatus::SecondChoice);
    TakenMark().SetActive(status == CardStatus::Taken);
    UnavailableShade().SetActive(status == CardStatus::Unavailable);
}

// The panel decides whether the player can take the card now.
void UIAbilityItem::TakeForFree() { Owner().FindComponentInParents<UISelectAbilityBase>()->TakeFreeCardIfIdle(*this); }
void UIAbilityItem::TakeAsSecondChoice() {
    Owner().FindComponentInParents<UISelectAbilityBase>()->TakeSecondCardIfIdle(*this);
}
