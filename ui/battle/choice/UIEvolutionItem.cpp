#include "ui/battle/choice/UIEvolutionItem.h"

#include "battle/abilities/Cards.h"
#include "save/Search.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/AbilityRarity.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

COMPONENT(UIEvolutionItem);

void UIEvolutionItem::ShowBranch(const AbilityEntity& ability, int branchIndex) {
    branch = branchIndex;
    const bool isTaken = Cards::HasLearntBranch(ability, branch);
    const bool isAvailable = Contains(Cards::GetAvailableUpgradeBranches(ability), branch);
    ShowDescription(ability);
    Owner().SetActive(isTaken || isAvailable);
    objBtnChoose->SetActive(!isTaken);
    objTouch->SetActive(!isTaken);
    objBtnBought->SetActive(isTaken);
}

void UIEvolutionItem::ShowDescription(const AbilityEntity& ability) {
    const std::string abilityIcon = AbilityDisplay::GetIconName(ability);
    const std::string branchIcon = abilityIcon + "_" + std::to_string(branch);
    imgIcon->SetPicture(Picture::Find(branchIcon) ? branchIcon : abilityIcon);
    if (auto* rarity = GetComponent<AbilityRarity>()) rarity->ShowRarityOf(ability);
    const std::string textId = std::to_string(branch) + "/" + std::to_string(ability.Index);
    txtTitle->SetTerm("Evo_Title_" + textId);
    txtDescription->SetTerm("Evo_Desc_" + textId);
}

void UIEvolutionItem::OnChoose() { Owner().FindComponentInParents<UISelectAbilityBase>()->OnChoose(branch); }
