#include "ui/battle/hud/UIAbilityHud.h"

#include "battle/fight/BattleRules.h"
#include "framework/Draws.h"
#include "save/Tuning.h"
#include "ui/battle/choice/AbilityLook.h"
#include "ui/battle/choice/AbilityRarity.h"

COMPONENT(UIAbilityHud)

Routine UIAbilityHud::Roll() {
    Owner().SetActive(true);
    for (int i = 0; i < Tuning().CountAbility; i++) {
        Set(MathExtension::Random(*BattleRules::S().Abilities));
        co_await Seconds(Tuning().StepAbility);
    }
}

Routine UIAbilityHud::ShowResult(int ability) {
    Set((*BattleRules::S().Abilities)[ability]);
    co_await Seconds(Tuning().DelayAbility);
    Owner().SetActive(false);
}

void UIAbilityHud::Set(const AbilityEntity& ability) {
    imgIcon->SetPicture(AbilityLook::GetIcon(ability));
    Get<AbilityRarity>()->Set(ability);
}
