#pragma once
#include "content/Loot.h"
#include "content/Stats.h"
#include "content/database/Table.h"

ENUM(SetEquipmentType, Iron, Wukong, Super, Captain, Swat, Thor, Bat)

constexpr int AnyPiece = -1;  // ID that means a random piece, which is selected when the reward is granted

// A stat bonus that a piece of equipment can get. The text format is "PerDmg;5,10,15" (stat; possible values).
struct StatEntity {
    Stat Type = Stat::Hp;
    std::vector<int> Value;
};
bool FromText(std::string_view text, StatEntity& result);
std::string ToText(const StatEntity& stat);

// A piece of equipment.
struct EquipmentEntity {
    int Id = 0;  // also the name of the icon; a main weapon has the ability with the index 1100 + Id
    EquipmentType Type = EquipmentType::MainWeapon;
    float Coefficient = 0;  // factor for the power of the piece
    StatData Main;
    std::vector<StatEntity> Bonus1, Bonus2, Bonus3;  // possible bonuses of each tier
    bool Random = false;  // whether the piece can drop; other pieces are only available from the banner
    SetEquipmentType SetEquipment = SetEquipmentType::Iron;
    FIELDS(Id, Type, Coefficient, Main, Bonus1, Bonus2, Bonus3, Random, SetEquipment)

    bool CanDropAsLoot() const { return Random; }
    bool IsOnlyFromGachaBanner() const { return !CanDropAsLoot(); }
    static constexpr int Tiers = 3;
    // Returns the possible bonuses of a tier. The first tier is 0.
    const std::vector<StatEntity>& Bonus(int tier) const {
        if (tier == 0) return Bonus1;
        return tier == 1 ? Bonus2 : Bonus3;
    }
};

namespace Base {
extern Table<int, EquipmentEntity> Equipment;

// Selects all pieces of equipment, only pieces that can drop, or only pieces from the banner.
enum class EquipmentFilter { All, Droppable, BannerOnly };
std::vector<const EquipmentEntity*> GetEquipmentForSlot(EquipmentType slot,
                                                        EquipmentFilter filter = EquipmentFilter::All);
// Returns all pieces of equipment that can drop.
std::vector<const EquipmentEntity*> GetDroppableEquipment();
}  // namespace Base
