// What scripts say about the boss hunt.
#include "app/workshop/scripts/CoinsIn.h"
#include "battle/fight/Factory.h"
#include "engine/script/Script.h"
#include "modes/dailyboss/DailyBossGameManager.h"

namespace {
DailyBossGameManager& TheHunt() {
    if (!DailyBossGameManager::S()) throw ScriptFault{"there is no boss hunt"};
    return *DailyBossGameManager::S();
}

Enemy& TheBoss() {
    if (!TheHunt().LivingBoss()) throw ScriptFault{"no boss lives", true};
    return *TheHunt().LivingBoss();
}

// Of those rewards that the table has for the bosses who fell.
double CoinsDue() { return CoinsIn(Base::DailyBossBattleReward[TheHunt().BossBattleData().BossKilled()].Reward); }

const ScriptCommand fell("fell boss", "the player kills the boss of the hunt's round",
                         [](ScriptWords&) { TheBoss().Die(Player::S()); });

ScriptAnswer ResultOfHunt(ScriptWords& words) {
    std::string what = words.Text();
    auto compare = words.Comparison();
    if (what == "Bosses") return compare(double(TheHunt().BossBattleData().BossKilled()));
    if (what == "Coins") return compare(CoinsDue());
    throw ScriptFault{"a hunt has no " + what};
}
const ScriptQuestion hunt("hunt Bosses|Coins NUMBER", "who have fallen, and that they bring", ResultOfHunt);

ScriptAnswer ShareOfElite(ScriptWords& words) {
    bool isHealth = words.Text() == "Hp";
    auto compare = words.Comparison();
    const Enemy& boss = TheBoss();
    for (const Enemy* one : Factory::S()->Living()) {
        if (one->Entity->Rarity != MonsterRarity::Elite) continue;
        float share = isHealth ? one->MaxHp / boss.MaxHp : one->Dmg / boss.Dmg;
        return compare(std::round(100. * share));
    }
    throw ScriptFault{"no elite lives", true};
}
const ScriptQuestion elite("elite Hp|Dmg PERCENT", "the first elite has so much of what the hunt's boss has",
                           ShareOfElite);
}  // namespace
