#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

// A prize of the lucky wheel, which appears between two levels of a campaign run.
struct LuckyWheelEntity {
    int Id = 0;
    LootData Reward;
    int Amount = 0;    // number of sectors on the wheel
    float Rarity = 0;  // relative probability
    std::string Title;
    std::string Desc;
    FIELDS(Id, Reward, Amount, Rarity, Title, Desc)
};

namespace Base {
extern ListTable<LuckyWheelEntity> LuckyWheel;
}
