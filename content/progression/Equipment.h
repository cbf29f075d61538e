#pragma once
#include "content/Loot.h"
#include "content/Stats.h"
#include "content/database/Table.h"

ENUM(SetEquipmentType, Iron, Wukong, Super, Captain, Swat, Thor, Bat)

constexpr int AnyPiece = -1;  // the Id of a reward's piece that is still to be drawn

// A bonus line that a piece may roll, "PerDmg;5,10,15", with one of these values.
struct StatEntity {
    Stat Type = Stat::Hp;
    std::vector<int> Value;
};
bool FromText(std::string_view text, StatEntity& result);
std::string ToText(const StatEntity& value);

// A piece of gear.
struct EquipmentEntity {
    int Id = 0;  // also its icon; a main weapon brings ability 1100 + Id
    EquipmentType Type = EquipmentType::MainWeapon;
    float Coefficient = 0;  // of its power
    StatData Main;
    std::vector<StatEntity> Bonus1, Bonus2, Bonus3;  // what the lines of each tier are rolled from
    bool Random = false;                             // may drop; the others come only from the banner
    SetEquipmentType SetEquipment = SetEquipmentType::Iron;
    FIELDS(Id, Type, Coefficient, Main, Bonus1, Bonus2, Bonus3, Random, SetEquipment)

    static constexpr int Tiers = 3;
    // The lines of a tier, counted from 0.
    const std::vector<StatEntity>& Bonus(int tier) const {
        if (tier == 0) return Bonus1;
        return tier == 1 ? Bonus2 : Bonus3;
    }
};

namespace Base {
extern Table<int, EquipmentEntity> Equipment;

// All pieces for that slot, or only those that may drop, or only the special ones.
enum class Pieces { All, Random, Special };
std::vector<const EquipmentEntity*> GetEquipmentForSlot(EquipmentType slot, Pieces pieces = Pieces::All);
// All that may drop.
std::vector<const EquipmentEntity*> GetDroppableEquipment();
}  // namespace Base
