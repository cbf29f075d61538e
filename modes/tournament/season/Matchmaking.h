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

// Returns a random opponent for the player's rank, or nullopt if the opponent table is empty. Players without a rank
// get an opponent of similar strength. So do some players who are too strong for their rank.
std::optional<Opponent> FindRandomOpponent();

// Reports to analytics if the player is much stronger than the opponent.
void ReportIfMatchIsUnfair(const HeroPvpData& opponent);

}  // namespace Matchmaking
