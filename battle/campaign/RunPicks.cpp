#include "battle/campaign/RunPicks.h"

#include "battle/abilities/ApplyAbility.h"
#include "battle/fight/BattleRules.h"
#include "battle/fighters/Player.h"
#include "panels/rewards/Pay.h"
#include "save/player/Hero.h"
#include "save/run/Ability.h"
#include "save/run/Zone.h"

void RunPicks::RestoreTo(Player& player) {
    player.Picks = Save::Ability;
    player.Get<ApplyAbility>()->LearnNewPicks();
    // Restores the saved health bonus. Each pick adds a share of the current health, so repeating the picks gives a
    // different total.
    if (Save::Hero.LearntHp > 0) player.AddMaxHp(Save::Hero.LearntHp - player.BonusMaxHp);
}

void RunPicks::StoreFrom(const Player& player) {
    Save::Ability.SetData(player.Picks);
    // Fillers take effect when they are picked. If they were saved, resuming the run would apply them again.
    for (auto& row : Base::Ability)
        if (row.IsFiller()) Save::Ability.SetAbility(row.Index, 0);
    Save::Ability.Save();
    Save::Zone.KeepCards();
}

bool RunPicks::PayForCards(uint64_t diamonds) {
    if (!Pay({CurrencyType::Diamond, diamonds})) return false;
    if (BattleRules::S().SavesRun) Save::Zone.AddCardPrice(diamonds);  // only campaign runs can be resumed
    return true;
}
