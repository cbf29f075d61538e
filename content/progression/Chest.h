#pragma once
#include "content/Weights.h"
#include "content/database/Table.h"
#include "engine/base/Event.h"

ENUM(ChestType, None = -1, Silver, Royal, RoyalS = 101, BannerS, HeroChest = 222)
EVENT(OpenChestAnimate, 96, ChestType)  // posted when the opening animation has finished

struct ChestEntity {
    ChestType Type = ChestType::None;
    int Cost = 0;              // price in diamonds
    int64_t TimeFree = 25200;  // seconds between free openings
    int MaxSpecial = 0;
    Weights Rarity;     // probability of each RarityEquipment
    Weights Equipment;  // probability of each EquipmentType
    FIELDS(Type, Cost, TimeFree, MaxSpecial, Rarity, Equipment)
};

// The probabilities of the hero chest.
struct HeroChestEntity {
    int Id = 0;
    int SpecialOpen = 0;
    float HeroRarity = 0;        // probability (0 to 1) of a hero instead of equipment
    float NotOwnHeroRarity = 0;  // probability (0 to 1) of a hero that the player does not own
    float HeroBannerRarity = 0;  // probability (0 to 1) of the chest's featured hero
    int Cost1Time = 0;           // price in diamonds; only row 0 is used
    int Cost10Time = 0;
    FIELDS(Id, SpecialOpen, HeroRarity, NotOwnHeroRarity, HeroBannerRarity, Cost1Time, Cost10Time)
};

namespace Base {
extern Table<ChestType, ChestEntity> Chest;
extern Table<int, HeroChestEntity> HeroChest;

// Returns the probabilities for an opening. Every tenth opening has its own row. All other openings use row 0.
const HeroChestEntity& GetHeroChestOdds(int openingCount);
}  // namespace Base
