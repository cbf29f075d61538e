#pragma once
#include "content/Weights.h"
#include "content/database/Table.h"

// The draw that shows a hero.
struct SBannerEntity {
    int Id = 0;  // the hero, a HeroType
    int IdHero = 0;
    int Week = 0;
    int64_t TimeFree = 0;
    int MaxSpecialSuper = 0;  // after so many draws the hero comes for certain
    float HeroRate = 0;       // 0 to 1: a draw gives a hero
    float SHeroRate = 0;      // 0 to 1: and that hero is the banner's
    Weights Rarity;           // by RarityEquipment
    float SRarity = 0;
    Weights EquipmentType;  // by EquipmentType
    int Cost1 = 0;          // diamonds
    int Cost10 = 0;
    std::string Description;
    FIELDS(Id, IdHero, Week, TimeFree, MaxSpecialSuper, HeroRate, SHeroRate, Rarity, SRarity, EquipmentType, Cost1,
           Cost10, Description)
};

// A chance that grows with every miss.
struct RandomCollectionEntity {
    int Count = 0;
    float Percent = 0;
    FIELDS(Count, Percent)
};
using GrowingChance = ListTable<RandomCollectionEntity>;

namespace Base {
extern Table<int, SBannerEntity> SBanner;  // by hero
extern GrowingChance RandomCollection;     // of an Epic piece
extern GrowingChance RandomSCollection;    // of a special one
}  // namespace Base

// Draws once and counts the misses: a hit sets them back to 0, and the last row always hits.
bool DrawGrowingChance(const GrowingChance& steps, int& misses);
