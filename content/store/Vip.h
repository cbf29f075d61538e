#pragma once
#include "content/Loot.h"
#include "content/database/Table.h"

ENUM(VipMemberType, Normal, Premium)

struct VipMemberEntity {
    VipMemberType Type = VipMemberType::Normal;
    std::vector<LootData> Instant_Reward;
    std::vector<LootData> Daily_Reward;
    int Max_Reward_Idle = 0;  // maximum time in minutes for which idle rewards accumulate
    int PlusMaxEnergy = 0;
    int AmountEnergyPerDay = 0;
    std::string Product;
    FIELDS(Type, Instant_Reward, Daily_Reward, Max_Reward_Idle, PlusMaxEnergy, AmountEnergyPerDay, Product)
};

namespace Base {
extern Table<VipMemberType, VipMemberEntity> NewVipMember;
}
