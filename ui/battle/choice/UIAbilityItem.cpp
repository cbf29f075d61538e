#include "ui/battle/choice/UIAbilityItem.h"

#include "engine/device/Language.h"
#include "engine/world/Template.h"
#include "framework/Texts.h"
#include "save/Tuning.h"
#include "ui/battle/choice/AbilityLook.h"
#include "ui/battle/choice/AbilityRarity.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

COMPONENT(UIAbilityItem)

namespace {
// Returns the ability's style as it appears in the names of pictures.
std::string GetStyleName(const AbilityEntity& a) { return a.Style == AbilityStyle::Attack ? "attack" : "defense"; }

// Returns the name of the card's frame. The name also selects the colors of the card.
std::string GetFrameName(const AbilityEntity& a) {
    if (Cards::IsUltimateDue(a)) return "ultimate";
    return Cards::IsBranchDue(a) ? "evolution" : GetStyleName(a);
}
}  // namespace

void UIAbilityItem::Set(const Cards::Card& card, bool costsDiamonds) {
    Offer = card;
    const AbilityEntity& ability = *card.Ability;
    isUltimate = Cards::IsUltimateDue(ability);
    bool isBranch = !isUltimate && Cards::IsBranchDue(ability);

    std::string frame = GetFrameName(ability);
    Template::ApplyStyle(*imgFrame, "card-" + frame);
    imgRarity->SetPicture("Frame/" + frame);
    if (auto* rarity = Get<AbilityRarity>()) rarity->Set(ability);
    imgFrameLabel_Style->SetPicture("Style/" + GetStyleName(ability));
    objLightBorder->SetActive(isUltimate || isBranch);
    objNewLabel->SetActive(Cards::GetLevel(ability) == 0 && !ability.IsFiller());
    objEvolutionLabel->SetActive(isBranch);
    objUltimateLabel->SetActive(isUltimate);

    imgIcon->SetPicture(isUltimate ? AbilityLook::GetUltimateIcon(ability, card.Merged)
                                   : AbilityLook::GetIcon(ability));
    objMerge->SetActive(card.Merged);
    if (card.Merged) imgMerged->SetPicture(AbilityLook::GetIcon(*card.Merged));
    txtTitle->SetTerm(AbilityLook::GetNameKey(ability));
    txtDescription->SetText(AbilityLook::DescribeNextStep(ability, card.Merged, txtLevel));
    supportSupremeAbilityHUD->Show(isUltimate ? std::vector<const AbilityEntity*>()
                                              : Cards::GetSupportedAttacks(ability));
    ShowLevel();

    for (Text* button : {txtGet, objAds->defaultText}) button->SetTerm(isBranch ? "Elvolve" : "Choose");
    objAds->Owner().SetActive(!costsDiamonds);
    objPrice->SetActive(costsDiamonds);
    txtDiamond->SetText(MathExtension::Show(double(Tuning().CollectAbility)));
}

void UIAbilityItem::ShowLevel() {
    int level = Cards::GetLevel(*Offer.Ability);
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

void UIAbilityItem::OnGet() { Owner().FindInParents<UISelectAbilityBase>()->OnGet(*this); }
void UIAbilityItem::OnAds() { Owner().FindInParents<UISelectAbilityBase>()->OnAds(*this); }
