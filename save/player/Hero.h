#pragma once
#include "content/Loot.h"
#include "engine/base/Event.h"
#include "save/Record.h"

struct EquipmentSave;

EVENT(SetSkin, 16, int)
EVENT(SetPet, 71, int)

// The selected hero, pet and gear, and the state of the hero in the current campaign run.
class HeroSave : public BaseDataSave {
public:
    static constexpr int NoPet = -1;

    float PerHp = 1;                          // current health as a fraction of the maximum
    std::map<EquipmentType, int> Equipments;  // IDs of the worn pieces by slot
    uint64_t Power = 0;
    int Skin = 0;        // HeroType of the selected hero; clearer: SelectedHero()
    int Pet = NoPet;     // ID of the selected pet
    float PerLevel = 0;  // progress towards the next level, from 0 to 1
    int Level = 0;
    float LearntHp = 0;  // increase in maximum health from cards
    FIELDS(PerHp, Equipments, Power, Skin, Pet, PerLevel, Level, LearntHp)

    int SelectedHero() const { return Skin; }

    void Equip(EquipmentType slot, int equipmentId);
    // Returns the strongest piece for each slot in which the player owns a better piece than the worn piece.
    std::map<EquipmentType, int> FindBetterEquipmentIds() const;
    // Whether the player should reset a worn piece to level 0 and wear a rarer piece instead. The reset returns the
    // price of the upgrades, which the player can spend on the rarer piece. Returns true if the player owns a rarer
    // piece that is already stronger than the worn piece at level 0.
    bool ShouldSwapToRarerEquipment() const;
    void UnEquip(EquipmentType slot);
    // Returns the worn piece in this slot, or nullptr if the slot is empty.
    const EquipmentSave* FindEquippedItem(EquipmentType slot) const;
    void SelectHero(int heroId);
    void SetSkin(int heroId) { SelectHero(heroId); }
    void SetPet(int petId);
    bool HasPet() const { return Pet != NoPet; }
    void SetPerHp(float healthFraction) { PerHp = healthFraction; }
    void SetLevel(float progressToNextLevel, int level) {
        PerLevel = progressToNextLevel;
        Level = level;
    }
    void UpdatePower();
    void Calculator() { UpdatePower(); }

    // Resets the state of the hero in the run. Gear, hero and pet stay selected.
    void ResetRunState();
    void Clear() override { ResetRunState(); }
    void BringUpToDate() override;
    bool RequiresExplicitSave() const override { return true; }

private:
    void StoreSelectedHero(int heroId) { Skin = heroId; }
    uint64_t GetGearPower() const;
    void RepairHeroAndPet();
    void RepairEquipmentSlots();
};

namespace Save {
extern HeroSave Hero;
}
