#pragma once
#include "content/Weights.h"
#include "content/database/Table.h"

// The banner, where players draw rewards and can win its featured hero.
struct SBannerEntity {
    int Id = 0;  // ID of the featured hero, which is a HeroType
    int IdHero = 0;
    int Week = 0;
    int64_t TimeFree = 0;
    int MaxSpecialSuper = 0;  // number of draws after which the featured hero is guaranteed
    float HeroRate = 0;       // probability that a draw gives a hero; 0 to 1
    float SHeroRate = 0;      // probability (0 to 1) that a drawn hero is the featured hero
    Weights Rarity;           // probability of each RarityEquipment
    float SRarity = 0;
    Weights EquipmentType;  // probability of each EquipmentType
    int Cost1 = 0;          // price of one draw in diamonds
    int Cost10 = 0;
    std::string Description;
    FIELDS(Id, IdHero, Week, TimeFree, MaxSpecialSuper, HeroRate, SHeroRate, Rarity, SRarity, EquipmentType, Cost1,
           Cost10, Description)

    int DrawsUntilGuaranteedHero() const { return MaxSpecialSuper; }
    float AnyHeroChance() const { return HeroRate; }
    float BannerHeroChance() const { return SHeroRate; }
};

// The probability that a draw succeeds. The first row applies to the first draw. An unsuccessful draw moves on to the
// next row, and a successful draw returns to the first row.
struct RandomCollectionEntity {
    int Count = 0;  // not used
    float Percent = 0;
    FIELDS(Count, Percent)
};
using GrowingChance = ListTable<RandomCollectionEntity>;

namespace Base {
extern Table<int, SBannerEntity> SBanner;  // keyed by hero
extern GrowingChance RandomCollection;     // for drawing an Epic piece of equipment
extern GrowingChance RandomSCollection;    // for drawing a special piece of equipment
}  // namespace Base

// Returns whether a draw succeeds. `failedRolls` is the number of unsuccessful draws since the last success, and is
// updated. The first step contains the probability after 0 unsuccessful draws, the second one after 1, and so on. If
// there were enough unsuccessful draws to reach the last step, the draw always succeeds.
bool RollGrowingChance(const GrowingChance& steps, int& failedRolls);
