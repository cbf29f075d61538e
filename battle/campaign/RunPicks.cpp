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
    player.GetComponent<ApplyAbility>()->ActivateNewAbilities();
    // Corrects the maximum health. Abilities add a fraction of the hero's current health, so learning them all at once
    // gives a different bonus than in the saved run.
    if (Save::Hero.LearntHp > 0) player.AddMaxHp(Save::Hero.LearntHp - player.BonusMaxHp);
}

void RunPicks::SaveAbilities(const Player& player) {
    Save::Ability.SetData(player.LearntAbilities);
    // One-time rewards take effect when their card is taken. If they were saved, resuming the run would grant them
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
