// The choice between the branches of an ability. It follows when the player has taken a card with a branch.
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/UIEvolutionItem.h"
#include "ui/battle/choice/UISelectAbilityBase.h"

// Shows the branches of the ability until the player has chosen one or the time is up.
Routine UISelectAbilityBase::WaitForBranchChoice(const AbilityEntity* ability) {
    ShowBranches(*ability);
    co_await Until([this] { return chosenBranch || IsTimeUp(); });
    ShowCards();
}

void UISelectAbilityBase::ShowBranches(const AbilityEntity& ability) {
    SetCardsVisible(false);
    objEvolution->SetActive(true);
    imgEvolving->SetPicture(AbilityDisplay::GetIconName(ability));
    txtEvolving->SetTerm(AbilityDisplay::GetNameTranslationKey(ability));
    int branchIndex = 0;
    for (auto* branchView : objEvolution->FindComponentsInChildren<UIEvolutionItem>()) {
        branchView->ShowBranch(ability, branchIndex);
        branchIndex++;
    }
}
