#pragma once
#include "save/player/Equipments.h"
#include "save/run/Level.h"

// Who the player meets in a ranked battle.
namespace Matchmaking {

// The order in which a card shows gear.
constexpr EquipmentType Slots[] = {EquipmentType::MainWeapon, EquipmentType::SecondaryWeapon, EquipmentType::Hat,
                                   EquipmentType::Shirt,      EquipmentType::Necklace,        EquipmentType::Ring};

struct Opponent {
    HeroPvpData Hero;
    std::vector<EquipmentSave> Gear;  // by Slots; only the main weapon fights, the rest is for show
};

// An opponent of the player's rank. One who has none yet always meets somebody of his own strength, and one who is
// stronger than his rank sometimes does. Nothing if the tables know no opponent at all.
std::optional<Opponent> FindRandomOpponent();

}  // namespace Matchmaking
