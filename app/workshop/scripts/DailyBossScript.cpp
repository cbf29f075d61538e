// Script commands and conditions for the boss hunt.
#include "app/workshop/scripts/CountCoins.h"
#include "battle/fight/Factory.h"
#include "engine/script/Script.h"
#include "modes/dailyboss/DailyBossGameManager.h"

namespace {
DailyBossGameManager& TheHunt() {
    if (!DailyBossGameManager::S()) throw ScriptError{"there is no boss hunt"};
    return *DailyBossGameManager::S();
}

Enemy& TheBoss() {
    if (!TheHunt().FindLivingBoss()) throw ScriptError{"no boss lives", true};
    return *TheHunt().FindLivingBoss();
}

// Returns the coins that the table grants for the number of bosses killed so far.
double CoinsDue() { return CountCoins(Base::DailyBossBattleReward[TheHunt().BossBattleData().BossKilled()].Reward); }

const ScriptCommand fell("fell boss", "lets the player kill the current boss of the boss hunt",
                         [](ScriptWords&) { TheBoss().Die(Player::S()); });

ScriptResult ResultOfHunt(ScriptWords& words) {
    std::string what = words.ReadText();
    auto compare = words.ReadComparison();
    if (what == "Bosses") return compare(double(TheHunt().BossBattleData().BossKilled()));
    if (what == "Coins") return compare(CoinsDue());
    throw ScriptError{"a hunt has no " + what};
}
const ScriptCondition hunt("hunt Bosses|Coins NUMBER",
                           "the number of killed bosses in the boss hunt, or the coins for them", ResultOfHunt);

ScriptResult ShareOfElite(ScriptWords& words) {
    bool isHealth = words.ReadText() == "Hp";
    auto compare = words.ReadComparison();
    const Enemy& boss = TheBoss();
    for (const Enemy* one : Factory::S()->GetLivingEnemies()) {
        if (one->Entity->Rarity != MonsterRarity::Elite) continue;
        float share = isHealth ? one->MaxHp / boss.MaxHp : one->Dmg / boss.Dmg;
        return compare(std::round(100. * share));
    }
    throw ScriptError{"no elite lives", true};
}
const ScriptCondition elite("elite Hp|Dmg PERCENT",
                            "the health or damage of the first elite, relative to the boss of the boss hunt",
                            ShareOfElite);
}  // namespace
