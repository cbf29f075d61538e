// A card that offers an ability. The next upgrade of an ability can be a new level, an evolution or the ultimate,
// and each of them has its own frame, label and description.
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

// Returns the name of the card's frame. The name also selects the colors of the card.
std::string GetFrameName(const AbilityEntity& ability) {
    if (Cards::DoesNextUpgradeUnlockUltimate(ability)) return "ultimate";
    return Cards::DoesNextUpgradeUnlockBranch(ability) ? "evolution" : GetStyleName(ability);
}
}  // namespace

void UIAbilityItem::ShowCard(const Cards::Card& card, bool isPaidWithDiamonds) {
    Offer = card;
    isUltimate = Cards::DoesNextUpgradeUnlockUltimate(*card.Ability);
    isBranch = !isUltimate && Cards::DoesNextUpgradeUnlockBranch(*card.Ability);
    ShowFrame();
    ShowLabels();
    ShowAbilityIcons();
    ShowDescription();
    ShowUltimatesItHelpsUnlock();
    UpdateDisplayedLevel();
    for (Text* buttonText : {txtGet, objAds->defaultText}) buttonText->SetTerm(isBranch ? "Elvolve" : "Choose");
    ShowPriceOfSecondCard(isPaidWithDiamonds);
}

void UIAbilityItem::ShowFrame() {
    const AbilityEntity& ability = *Offer.Ability;
    const std::string frameName = GetFrameName(ability);
    Template::ApplyStyle(*imgFrame, "card-" + frameName);
    imgRarity->SetPicture("Frame/" + frameName);
    if (auto* rarity = GetComponent<AbilityRarity>()) rarity->ShowRarityOf(ability);
    imgFrameLabel_Style->SetPicture("Style/" + GetStyleName(ability));
    objLightBorder->SetActive(isUltimate || isBranch);
}

void UIAbilityItem::ShowLabels() {
    const bool isNewAbility = Cards::GetAbilityLevel(*Offer.Ability) == 0 && !Offer.Ability->HasOnlyInstantEffect();
    objNewLabel->SetActive(isNewAbility);
    objEvolutionLabel->SetActive(isBranch);
    objUltimateLabel->SetActive(isUltimate);
}

void UIAbilityItem::ShowAbilityIcons() {
    const AbilityEntity* mergedAbility = Offer.MergedAbility;
    imgIcon->SetPicture(isUltimate ? AbilityDisplay::GetUltimateIconName(*Offer.Ability, mergedAbility)
                                   : AbilityDisplay::GetIconName(*Offer.Ability));
    objMerge->SetActive(mergedAbility);
    if (mergedAbility) imgMerged->SetPicture(AbilityDisplay::GetIconName(*mergedAbility));
}

void UIAbilityItem::ShowDescription() {
    const AbilityEntity& ability = *Offer.Ability;
    const bool showsLevelNumbers = txtLevel != nullptr;  // other cards show the level only as stars
    txtTitle->SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
    txtDescription->SetText(AbilityDisplay::GetNextUpgradeDescription(ability, Offer.MergedAbility, showsLevelNumbers));
}

// Shows the attacks that need this ability for their ultimate.
void UIAbilityItem::ShowUltimatesItHelpsUnlock() {
    std::vector<const AbilityEntity*> supportedAttacks;
    if (!isUltimate) supportedAttacks = Cards::GetAttacksSupportedBy(*Offer.Ability);
    supportSupremeAbilityHUD->Show(supportedAttacks);
}

void UIAbilityItem::ShowPriceOfSecondCard(bool isPaidWithDiamonds) {
    objAds->Owner().SetActive(!isPaidWithDiamonds);
    objPrice->SetActive(isPaidWithDiamonds);
    txtDiamond->SetText(MathExtension::Show(double(Tuning().CollectAbility)));
}

void UIAbilityItem::UpdateDisplayedLevel() {
    const int level = Cards::GetAbilityLevel(*Offer.Ability);
    const bool isTaken = status == AbilityItemStatus::Bought;
    starsAbility->Set(level, Offer.Ability->Max, !isTaken, isUltimate);
    if (!txtLevel) return;
    const int offeredLevel = isTaken ? level : level + 1;
    txtLevel->SetText(level > 0 ? Tr("Lv.{0}", offeredLevel) : "");
}

void UIAbilityItem::Set(AbilityItemStatus newStatus) {
    status = newStatus;
    objBtnGet->SetActive(status == AbilityItemStatus::Free);
    objTouch->SetActive(status == AbilityItemStatus::Free);
    objBtnAds->SetActive(status == AbilityItemStatus::Ads);
    objBtnBought->SetActive(status == AbilityItemStatus::Bought);
    objPassed->SetActive(status == AbilityItemStatus::None);
}

void UIAbilityItem::OnGet() { Owner().FindComponentInParents<UISelectAbilityBase>()->OnGet(*this); }
void UIAbilityItem::OnAds() { Owner().FindComponentInParents<UISelectAbilityBase>()->OnAds(*this); }
