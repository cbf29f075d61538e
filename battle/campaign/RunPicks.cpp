#include "battle/campaign/RunPicks.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "panels/rewards/Pay.h"
#include "save/player/Hero.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"

void RunPicks::RestoreAbilities(Player& player) {
    player.LearntAbilities = Save::Ability;
    player.GetComponent<ApplyAbility>()->ApplyLearntAbilities();
    // Restores the maximum health of the saved run. Activating the saved abilities again can give a different health
    // bonus, because this bonus depends on the hero's health at the time of the activation.
    if (Save::Hero.LearntHp > 0) player.AddMaxHp(Save::Hero.LearntHp - player.BonusMaxHp);
}

void RunPicks::SaveAbilities(const Player& player) {
    Save::Ability.SetData(player.LearntAbilities);
    // Abilities that only grant a one-time reward are not saved. Otherwise, resuming the run would grant the reward
    // again.
    for (const AbilityEntity& ability : Base::Ability)
        if (ability.HasOnlyInstantEffect()) Save::Ability.SetAbility(ability.Index, 0);
    Save::Ability.Save();
    Save::Zone.DisableCardRefund();
}

bool RunPicks::PayForCards(uint64_t diamondPrice) {
    if (!Pay({CurrencyType::Diamond, diamondPrice})) return false;
    if (BattleRules::GetCurrent().SavesRun)
        Save::Zone.AddDiamondsSpentOnCards(diamondPrice);  // only campaign runs can be resumed
    return true;
}
