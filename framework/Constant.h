#pragma once
#include <cstdint>
#include <vector>

#include "engine/base/DateTime.h"
#include "engine/base/Geometry.h"

// Constants of the game that are not in its tables.
namespace Constant {

constexpr float DefaultCameraSize = 14.5f;  // camera size for waves whose row in the tables has none
constexpr int MaxZone = 70;                 // zones have the IDs 0 to 69
constexpr int MaxStreak = 11;
constexpr float InitDropExpRadius = 5;      // distance between the player and the first experience orbs of a run
constexpr float RatioDistance2Player = 50;  // markers show the squared distance divided by this value, in meters

// What a new player owns. The first two values are also limits.
constexpr int MaxItemStack = 3;  // for each special item
constexpr int MaxStamina = 3;
constexpr uint32_t InitSilverKey = 1;
constexpr uint32_t InitGoldenKey = 10;
constexpr uint32_t InitSuperKey = 1;
constexpr uint64_t InitEnergy = 20;
constexpr uint32_t InitCoin = 1000;
constexpr uint32_t InitDiamond = 0;
constexpr uint32_t InitRune = 0;

constexpr uint32_t SpecialChest = 10;  // the tenth royal chest is a better one if the last nine gave no Epic piece
constexpr int MaxHeart = 3;            // runs per day for each event

// Power of gear per level and per rarity, and power of heroes and pets per level.
constexpr float CofLevelEquipment = 100;
constexpr float CofRatiryEquipment = 300;
constexpr float CofLevelHero = 300;
constexpr float CofLevelStat = 0.2f;  // growth of a main stat per level

// IDs of the zones that unlock something when the player completes them.
constexpr int UnlockArena = 1;
constexpr int DirectionUnlock = 3;  // from this zone on, the unlock panel opens the shop
constexpr int OpenRookie = 0;       // unlocks the event for new players

constexpr TimeSpan TimeRookie = TimeSpan::FromHours(216);  // duration of the event for new players

// Zone IDs of event battles, which use maps of the campaign.
constexpr int HalloweenZoneId = 3110;
constexpr int ChristmasZoneId = 2512;
constexpr int NewHeroModeZoneId = 1602;
constexpr bool IsEventZone(int zoneId) {
    return zoneId == HalloweenZoneId || zoneId == ChristmasZoneId || zoneId == NewHeroModeZoneId;
}

constexpr int ChristmasTryHeroId = 7;  // the hero that players can try in the Christmas event

// IDs of abilities that belong to a hero (1000 + skin) or a weapon (1100 + weapon). The minimum and maximum themselves
// are not valid IDs.
constexpr int HeroAbilityMin = 1000;
constexpr int HeroAbilityMax = 1100;
constexpr int WeaponAbilityMin = 1100;
constexpr int WeaponAbilityMax = 1200;

// Number of spins of the lucky wheel after an elite wave, and the probability of each number.
inline const std::vector<int> spinWheelCount = {1, 3, 5};
inline const std::vector<float> spinWheelCountRarity = {0.65f, 0.3f, 0.05f};

// Colors of fighters' names, by color index.
inline const std::vector<Color> NameColors = {{1, 1, 1, 1},
                                              {0.93f, 0.46f, 0.26f, 1},
                                              {0.88f, 0.28f, 1, 1},
                                              {0.43f, 0.96f, 0.96f, 1},
                                              {0.38f, 0.98f, 0.31f, 1},
                                              {1, 0.945f, 0.28f, 1},
                                              {1, 0, 0, 1},
                                              {0, 1, 0, 1}};

}  // namespace Constant
