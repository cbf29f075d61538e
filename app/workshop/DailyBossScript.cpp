// What scripts say about the boss hunt.
#include "battle/fight/Factory.h"
#include "engine/script/Script.h"
#include "modes/dailyboss/DailyBossGameManager.h"

namespace {
// Turns a missing hunt into a fault of the script, so the commands below can use the result
// without a check.
DailyBossGameManager& TheHunt() {
    if (!DailyBossGameManager::S()) throw ScriptFault{"there is no boss hunt"};
    return *DailyBossGameManager::S();
}

Enemy& TheBoss() {
    if (!TheHunt().LivingBoss()) throw ScriptFault{"no boss lives", true};
    return *TheHunt().LivingBoss();
}

// Of those rewards that the table has for the bosses who fell.
double CoinsDue() {
    // The number of fallen bosses is the index of the row: after two, row 2 is read. Its first
    // reward in coins counts alone, other rewards are passed over, and without coins the result is
    // 0.
    for (auto& reward : Base::DailyBossBattleReward[TheHunt().BossBattleData().BossKilled()].Reward)
        if (auto* money = reward.Currency(); money && money->Type == CurrencyType::Coin) return double(money->Value);
    return 0;
}

// Calls the death directly and names the player as the one who did it, whatever health the boss
// has left.
const ScriptCommand fell("fell boss", "the player kills the boss of the hunt's round",
                         [](ScriptWords&) { TheBoss().Die(Player::S()); });

// Fractions are cut off: 12.7 starts the clock at 12.
const ScriptCommand leave("leave seconds NUMBER", "the clock of the hunt jumps to so many",
                          [](ScriptWords& words) { TheHunt().Clock().Start(int(words.Number())); });

const ScriptQuestion hunt("hunt Bosses|Coins|Seconds NUMBER", "who have fallen, that they bring, that are left",
                          [](ScriptWords& words) {
                              std::string what = words.Text();
                              // Read before the branches, because the comparison follows the name
                              // in the script whichever value is asked for.
                              auto compare = words.Comparison();
                              if (what == "Bosses") return compare(double(TheHunt().BossBattleData().BossKilled()));
                              if (what == "Coins") return compare(CoinsDue());
                              if (what == "Seconds") return compare(double(TheHunt().Clock().Left()));
                              throw ScriptFault{"a hunt has no " + what};
                          });

// Any first word other than Hp asks for the damage.
const ScriptQuestion elite("elite Hp|Dmg PERCENT", "the first elite has so much of what the hunt's boss has",
                           [](ScriptWords& words) {
                               bool isHealth = words.Text() == "Hp";
                               auto compare = words.Comparison();
                               for (const Enemy* one : Factory::S()->Living()) {
                                   if (one->Entity->Rarity != MonsterRarity::Elite) continue;
                                   // An elite with 300 health beside a boss with 1200 has a share
                                   // of 0.25, which is compared as 25. Without a living boss,
                                   // TheBoss ends the question with its own fault.
                                   float share = isHealth ? one->MaxHp / TheBoss().MaxHp : one->Dmg / TheBoss().Dmg;
                                   return compare(std::round(100. * share));
                               }
                               throw ScriptFault{"no elite lives", true};
                           });
}  // namespace
