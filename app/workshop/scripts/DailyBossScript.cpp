// Script commands and conditions for the boss hunt.
#include "app/workshop/scripts/CountCoins.h"
#include "battle/fight/Factory.h"
#include "engine/script/Script.h"
#include "modes/dailyboss/DailyBossGameManager.h"

namespace {
DailyBossGameManager& GetBossHunt() {
    if (!DailyBossGameManager::GetCurrent()) throw ScriptError{"there is no boss hunt"};
    return *DailyBossGameManager::GetCurrent();
}

Enemy& GetBoss() {
    if (!GetBossHunt().FindLivingBoss()) throw ScriptError{.Message = "no boss lives", .IsTemporary = true};
    return *GetBossHunt().FindLivingBoss();
}

const Enemy& GetElite() {
    for (const Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies())
        if (enemy->Entity->Rarity == MonsterRarity::Elite) return *enemy;
    throw ScriptError{.Message = "no elite lives", .IsTemporary = true};
}

// Returns the number of coins that the player should have received for the bosses killed so far, according to the
// table.
double GetDueCoins() {
    const int killedBossCount = GetBossHunt().BossBattleData().BossKilled();
    return CountCoins(Base::DailyBossBattleReward[killedBossCount].Reward);
}

const ScriptCommand killBoss("fell boss", "lets the player kill the current boss of the boss hunt",
                             [](ScriptWords&) { GetBoss().Die(GetPlayer()); });

ScriptResult CompareHuntResult(ScriptWords& words) {
    std::string property = words.ReadNextText();
    auto comparison = words.ReadComparison();
    if (property == "Bosses") return comparison.Check(double(GetBossHunt().BossBattleData().BossKilled()));
    if (property == "Coins") return comparison.Check(GetDueCoins());
    throw ScriptError{"a hunt has no " + property};
}
const ScriptCondition huntCondition("hunt Bosses|Coins NUMBER",
                                    "the number of killed bosses in the boss hunt, or the coins for them",
                                    CompareHuntResult);

ScriptResult CompareElite(ScriptWords& words) {
    const bool comparesHealth = words.ReadNextText() == "Hp";
    const auto comparison = words.ReadComparison();
    const Enemy& boss = GetBoss();
    const Enemy& elite = GetElite();
    const float ratio = comparesHealth ? elite.MaxHp / boss.MaxHp : elite.Dmg / boss.Dmg;
    return comparison.Check(std::round(100. * ratio));
}
const ScriptCondition eliteCondition("elite Hp|Dmg PERCENT",
                                     "the health or damage of the first elite, relative to the boss of the boss hunt",
                                     CompareElite);
}  // namespace
