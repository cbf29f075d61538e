#pragma once
#include "content/Weights.h"
#include "content/database/Table.h"
#include "engine/base/Event.h"

ENUM(ChestType, None = -1, Silver, Royal, RoyalS = 101, BannerS, HeroChest = 222)
EVENT(OpenChestAnimate, 96, ChestType)  // has been played out

struct ChestEntity {
    ChestType Type = ChestType::None;
    int Cost = 0;              // diamonds
    int64_t TimeFree = 25200;  // seconds until the free openings come back
    int MaxSpecial = 0;
    Weights Rarity;     // by RarityEquipment
    Weights Equipment;  // by EquipmentType
    FIELDS(Type, Cost, TimeFree, MaxSpecial, Rarity, Equipment)
};

// The odds of the chest that gives heroes.
struct HeroChestEntity {
    int Id = 0;
    int SpecialOpen = 0;
    float HeroRarity = 0;        // 0 to 1: a hero; otherwise a piece of gear
    float NotOwnHeroRarity = 0;  // 0 to 1: one that the player has not got
    float HeroBannerRarity = 0;  // 0 to 1: the hero of the chest
    int Cost1Time = 0;           // diamonds; only row 0 is asked
    int Cost10Time = 0;
    FIELDS(Id, SpecialOpen, HeroRarity, NotOwnHeroRarity, HeroBannerRarity, Cost1Time, Cost10Time)
};

namespace Base {
extern Table<ChestType, ChestEntity> Chest;
extern Table<int, HeroChestEntity> HeroChest;

// The odds of this opening: each tenth has a row of its own, all others share row 0.
const HeroChestEntity& GetHeroChestOdds(int openingCount);
}  // namespace Base
