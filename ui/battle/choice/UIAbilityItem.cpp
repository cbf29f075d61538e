#include "ui/battle/choice/UIAbilityItem.h"

#include "battle/abilities/Cards.h"
#include "engine/device/Language.h"
#include "engine/world/Template.h"
#include "framework/Draws.h"
#include "framework/Texts.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "ui/battle/choice/AbilityLook.h"
#include "ui/battle/choice/AbilityRarity.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

COMPONENT(UIAbilityItem)

namespace {
// As the styles and pictures of cards name them.
std::string StyleOf(const AbilityEntity& a) { return a.Style == AbilityStyle::Attack ? "attack" : "defense"; }

std::string KindOfCard(const AbilityEntity& a) {
    if (Cards::IsUltimateDue(a)) return "ultimate";
    return Cards::IsBranchDue(a) ? "evolution" : StyleOf(a);
}
}  // namespace

void UIAbilityItem::Set(const AbilityEntity& ability, bool costsDiamonds) {
    Entity = &ability;
    isUltimate = Cards::IsUltimateDue(ability);
    bool isBranch = !isUltimate && Cards::IsBranchDue(ability);
    Merged = isUltimate && ability.MergeSkill ? MathExtension::Random(Cards::MergeableInto(ability)) : nullptr;

    std::string kind = KindOfCard(ability);
    Template::Dress(*imgFrame, "card-" + kind);
    imgRarity->Set("Frame/" + kind);
    if (auto* rarity = Get<AbilityRarity>()) rarity->Set(ability);
    imgFrameLabel_Style->Set("Style/" + StyleOf(ability));
    objLightBorder->SetActive(isUltimate || isBranch);
    objNewLabel->SetActive(Cards::LevelOf(ability) == 0 && !ability.IsFiller());
    objEvolutionLabel->SetActive(isBranch);
    objUltimateLabel->SetActive(isUltimate);

    imgIcon->Set(isUltimate ? AbilityLook::UltimateIcon(ability, Merged) : AbilityLook::Icon(ability));
    objMerge->SetActive(Merged);
    if (Merged) imgMerged->Set(AbilityLook::Icon(*Merged));
    txtTitle->SetTerm(AbilityLook::Name(ability));
    txtDescription->Set(AbilityLook::NextStep(ability, Merged, txtLevel));
    supportSupremeAbilityHUD->Show(isUltimate ? std::vector<const AbilityEntity*>() : Cards::LiftedBy(ability));
    ShowLevel();

    for (Text* button : {txtGet, objAds->defaultText}) button->SetTerm(isBranch ? "Elvolve" : "Claim");
    objAds->Owner().SetActive(!costsDiamonds);
    objPrice->SetActive(costsDiamonds);
    txtDiamond->Set(MathExtension::Show(double(Tuning().CollectAbility)));
}

void UIAbilityItem::ShowLevel() {
    int level = Cards::LevelOf(*Entity);
    bool isTaken = status == AbilityItemStatus::Bought;
    starsAbility->Set(level, Entity->Max, !isTaken, isUltimate);
    if (txtLevel) txtLevel->Set(level > 0 ? Tr("Lv.{0}", level + (isTaken ? 0 : 1)) : "");
}

void UIAbilityItem::Set(AbilityItemStatus now) {
    status = now;
    objBtnGet->SetActive(status == AbilityItemStatus::Free);
    objTouch->SetActive(status == AbilityItemStatus::Free);
    objBtnAds->SetActive(status == AbilityItemStatus::Ads);
    objBtnBought->SetActive(status == AbilityItemStatus::Bought);
    objPassed->SetActive(status == AbilityItemStatus::None);
}

bool UIAbilityItem::IsGone() const {
    return !Cards::MayTake(*Entity) || (Merged && !Holds(Cards::MergeableInto(*Entity), Merged));
}

void UIAbilityItem::OnGet() { Owner().GetAbove<UISelectAbilityBase>()->OnGet(*this); }
void UIAbilityItem::OnAds() { Owner().GetAbove<UISelectAbilityBase>()->OnAds(*this); }
