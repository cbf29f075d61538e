#pragma once
#include "save/player/Equipments.h"
#include "save/run/Level.h"

// Finds opponents for ranked battles.
namespace Matchmaking {

// The equipment slots in the order in which the opponent's view shows them.
constexpr EquipmentType Slots[] = {EquipmentType::MainWeapon, EquipmentType::SecondaryWeapon, EquipmentType::Hat,
                                   EquipmentType::Shirt,      EquipmentType::Necklace,        EquipmentType::Ring};

struct Opponent {
    HeroPvpData Hero;
    std::vector<EquipmentSave> Gear;  // in the order of Slots; only the main weapon has an effect
};

// Returns an opponent for the player's rank. If the player has no rank, the opponent is as strong as the player. This
// also applies to some players who are too strong for their rank. Returns nullopt if the opponent table is empty.
std::optional<Opponent> FindRandomOpponent();

}  // namespace Matchmaking
