#pragma once
#include "content/Mission.h"
#include "content/Package.h"
#include "content/Pass.h"

ENUM(LevelBF, Easy, Medium, Hard)
ENUM(PizzaMissionType, Login, KillEnemy, StartBattle, GachaChest)
using PizzaMissonEntity = TieredMissionRow<PizzaMissionType>;

// A group of enemies that spawns repeatedly and walks toward the player.
struct ZoneBattleFoodEntity {
    int Id = 0;
    float Delay = 0;  // seconds
    int Amount = 0;
    int IdEnemy = 0;
    float IntervalSpawn = 0;
    FIELDS(Id, Delay, Amount, IdEnemy, IntervalSpawn)
};

struct LevelBFEntity {
    LevelBF Level = LevelBF::Easy;
    float DropItem = 0;  // added to the drop probability of each pick-up
    float HpBonus = 0;   // multiplies the enemies' health by 1 + HpBonus
    float DmgBonus = 0;
    int Pizza = 0;                  // number of pizzas to collect in a run
    std::vector<LootData> Reward1;  // reward for one star
    std::vector<LootData> Reward2;
    std::vector<LootData> Reward3;
    FIELDS(Level, DropItem, HpBonus, DmgBonus, Pizza, Reward1, Reward2, Reward3)
};

// How many pizzas a normal enemy and a boss drop. Each list contains a number for each difficulty.
struct PizzaDropConfigEntity {
    std::vector<int> Drop_Minion;
    std::vector<int> Drop_Boss;
    FIELDS(Drop_Minion, Drop_Boss)
};

namespace Base {
extern Table<int, ZoneBattleFoodEntity> ZoneBattleFood;
extern Table<LevelBF, LevelBFEntity> LevelBattleFood;
extern CountedPassTable MissionBattleFood;  // each step needs a number of pizzas
extern Table<int, PizzaMissonEntity> PizzaMissonTable;
extern PackageTable PizzaPackageTable;
extern ShopTable PizzaExchangeTable;                           // items that are sold for pizzas
extern ListTable<PizzaDropConfigEntity> PizzaDropConfigTable;  // has only one row
}  // namespace Base
