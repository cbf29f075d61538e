#pragma once
#include "content/Pass.h"
#include "content/battle/Hero.h"

// The pass of a single hero, as it is sold.
struct OfferBattlePassCharacterEntity {
    HeroType Type = HeroType::Max;
    int Sale = 0;    // percent
    int XValue = 0;  // that it is worth so many times its price
    int Limit = 0;   // how often it can be bought
    std::vector<LootData> Reward;
    std::string Product;
    int Unlock = 0;
    FIELDS(Type, Sale, XValue, Limit, Reward, Product, Unlock)
};

namespace Base {
extern CountedPassTable BattlePass;        // by kills
extern CountedPassTable BattlePassRovaza;  // the same for each hero's own pass
extern Table<HeroType, OfferBattlePassCharacterEntity> OfferBattlePassCharacterTable;
}  // namespace Base
