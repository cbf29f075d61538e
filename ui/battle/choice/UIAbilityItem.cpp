#include "ui/battle/choice/UIAbilityItem.h"

#include "engine/device/Language.h"
#include "engine/world/Template.h"
#include "framework/Texts.h"
#include "save/Tuning.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/AbilityRarity.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

COMPONENT(UIAbilityItem)

namespace {
// Returns the ability's style as it appears in the names of pictures.
std::string GetStyleName(const AbilityEntity& a) { return a.Style == AbilityStyle::Attack ? "attack" : "defense"; }

// Returns the name of the card's frame. The name also selects the colors of the card.
std::string GetFrameName(const AbilityEntity& a) {
    if (Cards::IsNextUpgradeUltimate(a)) return "ultimate";
    return Cards::IsNextUpgradeBranch(a) ? "evolution" : GetStyleName(a);
}
}  // namespace

void UIAbilityItem::ShowCard(const Cards::Card& card, bool isPaidWithDiamonds) {
    Offer = card;
    const AbilityEntity& ability = *card.Ability;
    isUltimate = Cards::IsNextUpgradeUltimate(ability);
    bool isBranch = !isUltimate && Cards::IsNextUpgradeBranch(ability);

    std::string frame = GetFrameName(ability);
    Template::ApplyStyle(*imgFrame, "card-" + frame);
    imgRarity->SetPicture("Frame/" + frame);
    if (auto* rarity = GetComponent<AbilityRarity>()) rarity->ShowRarityOf(ability);
    imgFrameLabel_Style->SetPicture("Style/" + GetStyleName(ability));
    objLightBorder->SetActive(isUltimate || isBranch);
    objNewLabel->SetActive(Cards::GetAbilityLevel(ability) == 0 && !ability.IsOneTimeReward());
    objEvolutionLabel->SetActive(isBranch);
    objUltimateLabel->SetActive(isUltimate);

    imgIcon->SetPicture(isUltimate ? AbilityDisplay::GetUltimateIconName(ability, card.MergedAbility)
                                   : AbilityDisplay::GetIconName(ability));
    objMerge->SetActive(card.MergedAbility);
    if (card.MergedAbility) imgMerged->SetPicture(AbilityDisplay::GetIconName(*card.MergedAbility));
    txtTitle->SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
    txtDescription->SetText(AbilityDisplay::GetNextUpgradeDescription(ability, card.MergedAbility, txtLevel));
    supportSupremeAbilityHUD->Show(isUltimate ? std::vector<const AbilityEntity*>()
                                              : Cards::GetAttacksSupportedBy(ability));
    UpdateDisplayedLevel();

    for (Text* button : {txtGet, objAds->defaultText}) button->SetTerm(isBranch ? "Elvolve" : "Choose");
    objAds->Owner().SetActive(!isPaidWithDiamonds);
    objPrice->SetActive(isPaidWithDiamonds);
    txtDiamond->SetText(MathExtension::Show(double(Tuning().CollectAbility)));
}

void UIAbilityItem::UpdateDisplayedLevel() {
    int level = Cards::GetAbilityLevel(*Offer.Ability);
    bool isTaken = status == AbilityItemStatus::Bought;
    starsAbility->Set(level, Offer.Ability->Max, !isTaken, isUltimate);
    if (txtLevel) txtLevel->SetText(level > 0 ? Tr("Lv.{0}", level + (isTaken ? 0 : 1)) : "");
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
