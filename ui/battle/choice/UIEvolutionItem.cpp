#include "ui/battle/choice/UIEvolutionItem.h"

#include "battle/abilities/Cards.h"
#include "save/Search.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/AbilityRarity.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

COMPONENT(UIEvolutionItem)

void UIEvolutionItem::ShowBranch(const AbilityEntity& ability, int index) {
    branch = index;
    std::string abilityIcon = AbilityDisplay::GetIconName(ability);
    std::string ownIcon = abilityIcon + "_" + std::to_string(branch);
    imgIcon->SetPicture(Picture::Find(ownIcon) ? ownIcon : abilityIcon);
    if (auto* rarity = GetComponent<AbilityRarity>()) rarity->ShowRarityOf(ability);
    std::string term = std::to_string(branch) + "/" + std::to_string(ability.Index);
    txtTitle->SetTerm("Evo_Title_" + term);
    txtDescription->SetTerm("Evo_Desc_" + term);
    bool isTaken = Cards::HasLearntBranch(ability, branch);
    Owner().SetActive(isTaken || Contains(Cards::GetAvailableBranchIndices(ability), branch));
    objBtnChoose->SetActive(!isTaken);
    objTouch->SetActive(!isTaken);
    objBtnBought->SetActive(isTaken);
}

void UIEvolutionItem::OnChoose() { Owner().FindComponentInParents<UISelectAbilityBase>()->OnChoose(branch); }
