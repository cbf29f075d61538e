#pragma once
#include "content/Weights.h"
#include "content/database/Table.h"

// The banner, where players draw rewards and can win a certain hero.
struct SBannerEntity {
    int Id = 0;  // the hero, a HeroType
    int IdHero = 0;
    int Week = 0;
    int64_t TimeFree = 0;
    int MaxSpecialSuper = 0;  // number of draws after which the banner's hero is guaranteed
    float HeroRate = 0;       // probability that a draw gives a hero; 0 to 1
    float SHeroRate = 0;      // probability that this hero is the banner's; 0 to 1
    Weights Rarity;           // probability of each RarityEquipment
    float SRarity = 0;
    Weights EquipmentType;  // probability of each EquipmentType
    int Cost1 = 0;          // diamonds
    int Cost10 = 0;
    std::string Description;
    FIELDS(Id, IdHero, Week, TimeFree, MaxSpecialSuper, HeroRate, SHeroRate, Rarity, SRarity, EquipmentType, Cost1,
           Cost10, Description)
};

// A probability that grows with each miss.
struct RandomCollectionEntity {
    int Count = 0;
    float Percent = 0;
    FIELDS(Count, Percent)
};
using GrowingChance = ListTable<RandomCollectionEntity>;

namespace Base {
extern Table<int, SBannerEntity> SBanner;  // by hero
extern GrowingChance RandomCollection;     // for an Epic piece of equipment
extern GrowingChance RandomSCollection;    // for a special piece of equipment
}  // namespace Base

// Returns whether a draw hits, and updates the number of misses. A hit resets `misses` to 0. The last row always hits.
bool DrawGrowingChance(const GrowingChance& steps, int& misses);
