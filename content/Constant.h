#pragma once
#include <map>

#include "content/battle/Hero.h"
#include "content/progression/Chest.h"
#include "content/seasonal/Pizza.h"
#include "framework/Constant.h"

// Colors, pictures and other fixed values of chests, rarities and difficulties.
namespace Constant {

// The appearance of each chest.
inline const std::map<ChestType, std::string> ChestToSkin = {
    {ChestType::Silver, "Basic"}, {ChestType::Royal, "Premium"}, {ChestType::BannerS, "Premium"}};
// After nine openings without an Epic piece of equipment, the next chest is replaced by a better one. Contains the
// better chest for each type of chest.
inline const std::map<ChestType, ChestType> ChestSpecial = {{ChestType::Royal, ChestType::RoyalS}};

// Text color for the name of each rarity.
inline const std::map<RarityEquipment, std::string> RarityToHexColor = {
    {RarityEquipment::Common, "#848484"},   {RarityEquipment::Uncommon, "#37fd17"},
    {RarityEquipment::Rare, "#04d9ff"},     {RarityEquipment::Epic, "#ee36ff"},
    {RarityEquipment::Epic1, "#ee36ff"},    {RarityEquipment::Epic2, "#ee36ff"},
    {RarityEquipment::Ancient, "#ffe400"},  {RarityEquipment::Ancient1, "#ffe400"},
    {RarityEquipment::Ancient2, "#ffe400"}, {RarityEquipment::Ancient3, "#ffe400"},
    {RarityEquipment::Legendary, "#F68F37"}};

// The reward multiplier that the game shows for each difficulty of the pizza battle.
inline const std::map<LevelBF, int> LevelBattleFood = {{LevelBF::Easy, 1}, {LevelBF::Medium, 2}, {LevelBF::Hard, 4}};

// IDs of the equipment that is shown next to the banner's hero.
inline const std::vector<int> ConfigItemsHero = {32, 33, 34, 35, 36, 37};

}  // namespace Constant
