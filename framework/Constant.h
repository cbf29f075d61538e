#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Geometry.h"

// What the game fixes in code rather than in its tables.
namespace Constant {

constexpr float DefaultCameraSize = 14.5f;  // of a wave whose row names none
constexpr int MaxZone = 70;                 // the campaign's zones are 0 to 69
constexpr int MaxStreak = 11;
constexpr float InitDropExpRadius = 5;      // where a run's first orbs lie around the player
constexpr float RatioDistance2Player = 50;  // squared distance to the metres that markers show

// What a new player owns.
constexpr int MaxItemStack = 3;  // of each special item
constexpr int MaxStamina = 3;
constexpr uint32_t InitSilverKey = 1;
constexpr uint32_t InitGoldenKey = 10;
constexpr uint32_t InitSuperKey = 1;
constexpr uint64_t InitEnergy = 20;
constexpr uint32_t InitCoin = 1000;
constexpr uint32_t InitDiamond = 0;
constexpr uint32_t InitRune = 0;

constexpr uint32_t SpecialChest = 10;  // every so many chests of a kind hold more
constexpr int MaxHeart = 3;            // plays a day of each event

// How power grows: per level and rarity of a piece of gear, per level of a hero or pet.
constexpr float CofLevelEquipment = 100;
constexpr float CofRatiryEquipment = 300;
constexpr float CofLevelHero = 300;
constexpr float CofLevelStat = 0.2f;  // a main stat's growth per level

// Zones whose completion opens something.
constexpr int UnlockArena = 1;
constexpr int DirectionUnlock = 3;  // from here on the unlock panel leads to the offers
constexpr int OpenRookie = 0;
constexpr TimeSpan TimeRookie = TimeSpan::FromHours(216);

// Event runs are played on battle maps under zone ids of their own.
constexpr int HalloweenZoneId = 3110;
constexpr int ChristmasZoneId = 2512;
constexpr int ChristmasTryHeroId = 7;
constexpr int NewHeroModeZoneId = 1602;
constexpr bool IsEventZone(int zone) {
    return zone == HalloweenZoneId || zone == ChristmasZoneId || zone == NewHeroModeZoneId;
}

// Abilities that come with a hero or a weapon: 1000 + skin, 1100 + weapon. The ends are not included.
constexpr int HeroAbilityMin = 1000;
constexpr int HeroAbilityMax = 1100;
constexpr int WeaponAbilityMin = 1100;
constexpr int WeaponAbilityMax = 1200;

// How often the lucky wheel turns after an elite wave, and how likely each number is.
inline const std::vector<int> spinWheelCount = {1, 3, 5};
inline const std::vector<float> spinWheelCountRarity = {0.65f, 0.3f, 0.05f};

// A fighter's name by its colour index.
inline const std::vector<Color> NameColors = {{1, 1, 1, 1},
                                              {0.93f, 0.46f, 0.26f, 1},
                                              {0.88f, 0.28f, 1, 1},
                                              {0.43f, 0.96f, 0.96f, 1},
                                              {0.38f, 0.98f, 0.31f, 1},
                                              {1, 0.945f, 0.28f, 1},
                                              {1, 0, 0, 1},
                                              {0, 1, 0, 1}};

}  // namespace Constant
