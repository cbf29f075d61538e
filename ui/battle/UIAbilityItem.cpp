#include "ui/battle/UIAbilityItem.h"

#include "battle/abilities/Cards.h"
#include "engine/Template.h"
#include "framework/Draws.h"
#include "framework/Texts.h"
#include "save/Tuning.h"
#include "ui/battle/AbilityLook.h"
#include "ui/battle/UISelectAbilityBase.h"

COMPONENT(UIAbilityItem)

void UIAbilityItem::Set(const AbilityEntity& ability) {
    Entity = &ability;
    bool isUltimate = Cards::IsUltimateDue(ability), isBranch = !isUltimate && Cards::IsBranchDue(ability);
    Merged = isUltimate && ability.MergeSkill ? MathExtension::Random(Cards::MergeableInto(ability)) : nullptr;

    std::string kind = isUltimate                              ? "ultimate"
                       : isBranch                              ? "evolution"
                       : ability.Style == AbilityStyle::Attack ? "attack"
                                                               : "defense";
    Template::Dress(*imgFrame, "card-" + kind);
    imgRarity->Set("Frame/" + kind);
    objLightBorder->SetActive(isUltimate || isBranch);
    objEvolutionLabel->SetActive(isBranch);
    imgIcon->Set(isUltimate ? AbilityLook::UltimateIcon(ability, Merged) : AbilityLook::Icon(ability));
    txtTitle->SetTerm("Ability_Name/" + std::to_string(ability.Index));
    txtDescription->Set(AbilityLook::NextStep(ability, Merged));
    txtGet->SetTerm(isBranch ? "Elvolve" : "Claim");
    txtDiamond->Set(MathExtension::Show(double(Tuning().CollectAbility)));
    supportSupremeAbilityHUD->Show(Cards::LiftedBy(ability));
    ShowLevel();
}

void UIAbilityItem::ShowLevel() {
    starsAbility->Set(Cards::LevelOf(*Entity), Entity->Max, status != AbilityItemStatus::Bought);
}

void UIAbilityItem::Set(AbilityItemStatus now) {
    status = now;
    objBtnGet->SetActive(status == AbilityItemStatus::Free);
    objBtnAds->SetActive(status == AbilityItemStatus::Ads);
    objBtnBought->SetActive(status == AbilityItemStatus::Bought);
}

void UIAbilityItem::OnGet() { Owner().GetAbove<UISelectAbilityBase>()->OnGet(*this); }
void UIAbilityItem::OnAds() { Owner().GetAbove<UISelectAbilityBase>()->OnAds(*this); }
