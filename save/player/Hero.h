#pragma once
#include "content/Loot.h"
#include "engine/base/Event.h"
#include "save/Record.h"

struct EquipmentSave;

EVENT(SetSkin, 16, int)
EVENT(SetPet, 71, int)

// The chosen hero with his pet and gear, and how he stands in an unfinished run of the campaign.
class HeroSave : public BaseDataSave {
public:
    float PerHp = 1;                          // health as a fraction of its greatest amount
    std::map<EquipmentType, int> Equipments;  // the piece in each slot, by its id
    uint64_t Power = 0;
    int Skin = 0;        // a HeroType
    int Pet = -1;        // -1: none
    float PerLevel = 0;  // how much of the next level is reached
    int Level = 0;
    float LearntHp = 0;  // what cards have added to his greatest health
    FIELDS(PerHp, Equipments, Power, Skin, Pet, PerLevel, Level, LearntHp)

    void Equip(EquipmentType slot, int id);
    // The strongest piece for each slot that would be better than what he wears there.
    std::map<EquipmentType, int> FindBetterEquipment() const;
    // The strongest piece that he could wear instead is rarer, and would be better if the worn one had no levels.
    bool HasRarerAfterReset() const;
    void UnEquip(EquipmentType slot);
    // The piece that he wears there, or nothing.
    const EquipmentSave* FindWorn(EquipmentType slot) const;
    void SetSkin(int hero);
    void SetPet(int pet);
    void SetPerHp(float value) { PerHp = value; }
    void SetLevel(float per, int level) {
        PerLevel = per;
        Level = level;
    }
    // Works out his power anew.
    void Calculator();

    // Ends the run; gear, hero and pet stay.
    void Clear() override;
    void Fix() override;
    bool IsRunState() const override { return true; }
};

namespace Save {
extern HeroSave Hero;
}
