// Enemies of holiday events. They always drop event items.
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "content/Loot.h"
#include "save/Tuning.h"

class EnemyPumpkin : public Enemy {
protected:
    void DropGuaranteedLoot() override {
        Enemy::DropGuaranteedLoot();
        BattleRules::GetCurrent().DropLoot({LootType::Pumpkin, Tuning().Halloween_PumpkinDropNumber}, Position());
    }
};
COMPONENT(EnemyPumpkin, Enemy);

class EnemyChristmasBox : public Enemy {
protected:
    void DropGuaranteedLoot() override {
        Enemy::DropGuaranteedLoot();
        BattleRules::GetCurrent().DropLoot({LootType::ChristmasBox, Tuning().Christmas_DropChristmasBox}, Position());
    }
};
COMPONENT(EnemyChristmasBox, Enemy);
