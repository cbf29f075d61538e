#pragma once
#include "content/Pass.h"
#include "content/battle/Hero.h"

// The offer to buy the pass of a single hero.
struct OfferBattlePassCharacterEntity {
    HeroType Type = HeroType::Max;
    int Sale = 0;    // discount in percent
    int XValue = 0;  // value of the offer as a multiple of its price
    int Limit = 0;   // maximum number of purchases
    std::vector<LootData> Reward;
    std::string Product;
    int Unlock = 0;
    FIELDS(Type, Sale, XValue, Limit, Reward, Product, Unlock)
};

namespace Base {
extern CountedPassTable BattlePass;        // each step needs a number of kills
extern CountedPassTable BattlePassRovaza;  // passes of single heroes; each step needs a number of kills
extern Table<HeroType, OfferBattlePassCharacterEntity> OfferBattlePassCharacterTable;
}  // namespace Base
