#pragma once
#include "content/progression/Equipment.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(OpenEquip, 48, int)  // ID of the new piece of gear

// A bonus stat of a piece of gear. `IndexStat` is an index into the stats of its tier, and `IndexValue` into the values
// of that stat.
struct StatSave {
    int IndexStat = 0;
    int IndexValue = 0;
    FIELDS(IndexStat, IndexValue)
};

// A piece of gear that the player owns.
struct EquipmentSave {
    int Id = -1;    // unique ID of this piece
    int Index = 0;  // ID of its table row
    int Count = 1;
    int Level = 0;
    RarityEquipment Rarity = RarityEquipment::Common;
    bool Equiped = false;  // changed only by HeroSave::Equip() and UnEquip()
    int Power = 0;
    bool Super = false;  // whether this is a special piece from the hero banner
    std::vector<StatSave> Bonus;
    FIELDS(Id, Index, Count, Level, Rarity, Equiped, Power, Super, Bonus)

    const EquipmentEntity* FindTableRow() const { return Base::Equipment.Find(Index); }
    EquipmentType Type() const { return FindTableRow() ? FindTableRow()->Type : EquipmentType::MainWeapon; }
    bool IsSuper() const { return Super; }
    // Whether the next fusion of this piece needs two materials instead of one.
    bool NeedsTwoMaterials() const;
    bool IsEvolve3() const { return NeedsTwoMaterials(); }
    // Whether fusing this piece requires copies of the same item. Otherwise, any piece for the same slot can be used.
    bool NeedsIdenticalMaterials() const;
    RarityEquipment GetRequiredMaterialRarity() const;
    bool IsSameIndex(int otherIndex) const { return Index == otherIndex; }
    bool IsSameType(EquipmentType type) const { return Type() == type; }
    // Whether this piece can be used as material for the fusion of `target`.
    bool IsMaterialFor(const EquipmentSave& target) const;
    bool IsReadyEvolve(const EquipmentSave& equipmentToEvolve) const { return IsMaterialFor(equipmentToEvolve); }

    // The price of upgrades.
    struct Price {
        uint64_t Coins = 0;
        int Fragments = 0;  // fragments for the equipment slot of this piece
    };
    int MaxLevel() const;
    Price GetUpgradePrice() const;
    // Returns the price of the upgrade from `level` to the next level.
    Price GetUpgradePriceAt(int level) const;
    // Returns the total price that was paid for all levels of this piece.
    Price GetTotalUpgradeCost() const;
    // Whether the piece is below its maximum level and the player can pay for the next level.
    bool CanUpgrade() const;

    void SetEquip(bool isEquipped) { Equiped = isEquipped; }
    void Upgrade();
    void UpdatePower();
    void Calculator() { UpdatePower(); }

    // Returns the main stat, which depends on level and rarity.
    StatData GetMainStat() const;
    // Returns the table row of a bonus stat, or nullptr if the table does not contain this stat. `bonusIndex` is an
    // index into `Bonus`.
    const StatEntity* FindBonusStatRow(int bonusIndex) const;
    // Returns a bonus stat, or nullopt if the table does not contain it.
    std::optional<StatData> GetBonusStat(int bonusIndex) const;
    // Sets the bonus with index `bonusIndex`. Does nothing if the table does not allow this stat.
    void SetBonusStat(int bonusIndex, const StatData& stat);
    // Adapts the level and the bonus stats to the current tables.
    void AdaptToTables();
    void Fix() { AdaptToTables(); }
};

class EquipmentsSave : public BaseDataSave {
public:
    std::map<int, EquipmentSave> Dictionary;  // by ID; IDs are never reused
    int lastId = 0;                           // ID of the next piece, despite its name; code uses NextId()
    FIELDS(Dictionary, lastId)

    std::map<int, EquipmentSave>& Pieces() { return Dictionary; }
    const std::map<int, EquipmentSave>& Pieces() const { return Dictionary; }

    int NextId() const { return lastId; }
    // Grants a new piece with random bonus stats. The rarity determines the number of bonus stats. Posts On::OpenEquip.
    EquipmentSave& GrantNewPiece(int tableRowId, RarityEquipment rarity, int level, bool isSuper = false);
    EquipmentSave& Open(int tableRowId, RarityEquipment rarity, int level, bool isSuper = false) {
        return GrantNewPiece(tableRowId, rarity, level, isSuper);
    }
    EquipmentSave& Add(const EquipmentData& equipment) {
        return GrantNewPiece(equipment.Id, equipment.Rarity, equipment.Level);
    }
    EquipmentSave& Add(const EquipmentDataSuper& equipment) {
        return GrantNewPiece(equipment.Id, equipment.Rarity, equipment.Level, equipment.IsSuper);
    }
    // Creates a piece without saving it or posting On::OpenEquip. The caller does both, once for all new pieces.
    EquipmentSave& CreateEquipment(int tableRowId, RarityEquipment rarity, int level, bool isSuper);
    // Returns the piece with this ID, or nullptr if it does not exist.
    EquipmentSave* FindEquipment(int equipmentId);
    // Returns the ID of the next piece.
    int GetLastIdInSave() const { return lastId; }
    // Updates the power of all pieces of gear that the player owns.
    void UpdatePower();
    void Calculator() { UpdatePower(); }
    void BringUpToDate() override;

private:
    void SetNextId(int id) { lastId = id; }
};

namespace Save {
extern EquipmentsSave Equipment;
}
