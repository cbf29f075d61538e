#pragma once
#include "content/progression/Equipment.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(OpenEquip, 48, int)  // the id of the new piece

// A bonus line of a piece of gear: which stat of its tier was rolled, and which of that stat's values.
struct StatSave {
    int IndexStat = 0;
    int IndexValue = 0;
    FIELDS(IndexStat, IndexValue)
};

// A piece of gear that the player owns.
struct EquipmentSave {
    int Id = -1;    // its own
    int Index = 0;  // its row in the table of gear
    int Count = 1;
    int Level = 0;
    RarityEquipment Rarity = RarityEquipment::Common;
    bool Equiped = false;  // HeroSave wears and takes off
    int Power = 0;
    bool Super = false;  // one of the banner's special pieces
    std::vector<StatSave> Bonus;
    FIELDS(Id, Index, Count, Level, Rarity, Equiped, Power, Super, Bonus)

    const EquipmentEntity* FindRow() const { return Base::Equipment.Find(Index); }
    EquipmentType Type() const { return FindRow() ? FindRow()->Type : EquipmentType::MainWeapon; }
    bool IsSuper() const { return Super; }
    // Its next evolution takes two materials instead of one.
    bool IsEvolve3() const;
    // They must be pieces of the same row; otherwise any of its slot will do.
    bool NeedsIdenticalMaterials() const;
    RarityEquipment GetMaterialRarity() const;
    bool IsSameIndex(int index) const { return Index == index; }
    bool IsSameType(EquipmentType type) const { return Type() == type; }
    // Whether it can be given away as material for evolving that piece.
    bool IsReadyEvolve(const EquipmentSave& source) const;

    // What levels cost.
    struct Price {
        uint64_t Coins = 0;
        int Fragments = 0;  // of its slot
    };
    int MaxLevel() const;
    Price GetUpgradePrice() const;
    // What the levels it has have cost.
    Price GetTotalSpent() const;
    // It can rise, and the player can pay for that.
    bool CanUpgrade() const;

    void SetEquip(bool equiped) { Equiped = equiped; }
    void Upgrade();
    // Works out its power anew.
    void Calculator();

    // What it gives by itself, with its level and rarity.
    StatData GetMainStat() const;
    // What a bonus line was rolled from, and what it gives; nothing where the table has no such line any more.
    const StatEntity* FindBonusRow(int line) const;
    std::optional<StatData> GetBonusStat(int line) const;
    // Lets a bonus line give that; nothing if it can never be rolled there.
    void SetBonus(int line, const StatData& stat);
    void Fix();
};

class EquipmentsSave : public BaseDataSave {
public:
    std::map<int, EquipmentSave> Dictionary;  // by their own ids, which are never used again
    int lastId = 0;                           // of the next piece
    FIELDS(Dictionary, lastId)

    // Gives the player a new piece with bonus lines rolled for its rarity.
    EquipmentSave& Open(int index, RarityEquipment rarity, int level, bool super = false);
    EquipmentSave& Open(const EquipmentData& data) { return Open(data.Id, data.Rarity, data.Level); }
    EquipmentSave& Open(const EquipmentDataSuper& data) { return Open(data.Id, data.Rarity, data.Level, data.IsSuper); }
    // The same, but neither keeps it nor tells of it: who makes many does so once.
    EquipmentSave& Create(int index, RarityEquipment rarity, int level, bool super);
    // The piece of that id, or nothing.
    EquipmentSave* Find(int id);
    int GetLastIdInSave() const { return lastId; }
    void Calculator();
    void Fix() override;
};

namespace Save {
extern EquipmentsSave Equipment;
}
