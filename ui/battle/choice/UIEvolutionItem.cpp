#include "ui/battle/choice/UIEvolutionItem.h"

#include "battle/abilities/Cards.h"
#include "save/Search.h"
#include "ui/battle/choice/AbilityLook.h"
#include "ui/battle/choice/AbilityRarity.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

COMPONENT(UIEvolutionItem)

void UIEvolutionItem::Set(const AbilityEntity& ability, int which) {
    branch = which;
    std::string index = "/" + std::to_string(ability.Index),
                own = AbilityLook::Icon(ability) + "_" + std::to_string(which);
    imgIcon->Set(Picture::Find(own) ? own : AbilityLook::Icon(ability));
    if (auto* rarity = Get<AbilityRarity>()) rarity->Set(ability);
    txtTitle->SetTerm("Evo_Title_" + std::to_string(which) + index);
    txtDescription->SetTerm("Evo_Desc_" + std::to_string(which) + index);
    bool isTaken = Cards::HasBranch(ability, which);
    Owner().SetActive(isTaken || Holds(Cards::OpenBranches(ability), which));
    objBtnChoose->SetActive(!isTaken);
    objTouch->SetActive(!isTaken);
    objBtnBought->SetActive(isTaken);
}

void UIEvolutionItem::OnChoose() { Owner().GetAbove<UISelectAbilityBase>()->OnChoose(branch); }
