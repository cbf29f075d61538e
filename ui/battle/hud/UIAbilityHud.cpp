#include "ui/battle/hud/UIAbilityHud.h"

#include "battle/fight/BattleRules.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "ui/battle/choice/AbilityDisplay.h"
#include "ui/battle/choice/AbilityRarity.h"

COMPONENT(UIAbilityHud);

Routine UIAbilityHud::SpinRoulette() {
    Owner().SetActive(true);
    for (int i = 0; i < Tuning().CountAbility; i++) {
        Set(MathExtension::Random(*BattleRules::GetCurrent().Abilities));
        co_await Seconds(Tuning().StepAbility);
    }
}

Routine UIAbilityHud::ShowLearntAbility(int abilityId) {
    Set((*BattleRules::GetCurrent().Abilities)[abilityId]);
    co_await Seconds(Tuning().DelayAbility);
    Owner().SetActive(false);
}

void UIAbilityHud::Set(const AbilityEntity& ability) {
    imgIcon->SetPicture(AbilityDisplay::GetIconName(ability));
    GetComponent<AbilityRarity>()->ShowRarityOf(ability);
}
