#include "save/player/Hero.h"

#include <cmath>

#include "content/battle/Hero.h"
#include "content/progression/Pet.h"
#include "framework/Constant.h"
#include "save/Search.h"
#include "save/player/Equipments.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"

HeroSave Save::Hero;

void HeroSave::Equip(EquipmentType slot, int equipmentId) {
    UnEquip(slot);
    Equipments[slot] = equipmentId;
    if (auto* item = Save::Equipment.FindEquipment(equipmentId)) item->SetEquip(true);
}

std::map<EquipmentType, int> HeroSave::FindBetterEquipment() const {
    std::map<EquipmentType, int> better;
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (piece.Equiped || !piece.FindTableRow()) continue;
        const int* bestId = FindValue(better, piece.Type());
        if (!bestId) bestId = FindValue(Equipments, piece.Type());
        auto* best = bestId ? Save::Equipment.FindEquipment(*bestId) : nullptr;
        if (!best || piece.Power > best->Power) better[piece.Type()] = id;
    }
    return better;
}

bool HeroSave::HasBetterEquipmentAfterLevelReset() const {
    HeroSave heroWithoutGear = *this;
    heroWithoutGear.Equipments.clear();
    for (auto [slot, id] : heroWithoutGear.FindBetterEquipment()) {
        const EquipmentSave* best = Save::Equipment.FindEquipment(id);
        const EquipmentSave* worn = FindEquippedItem(slot);
        if (!worn || worn->Level == 0 || best->Rarity <= worn->Rarity) continue;
        EquipmentSave resetPiece = *worn;
        resetPiece.Level = 0;
        resetPiece.Calculator();
        if (best->Power > resetPiece.Power) return true;
    }
    return false;
}

void HeroSave::UnEquip(EquipmentType slot) {
    auto worn = Equipments.find(slot);
    if (worn == Equipments.end()) return;
    if (auto* item = Save::Equipment.FindEquipment(worn->second)) item->SetEquip(false);
    Equipments.erase(worn);
}

const EquipmentSave* HeroSave::FindEquippedItem(EquipmentType slot) const {
    const int* worn = FindValue(Equipments, slot);
    return worn ? Save::Equipment.FindEquipment(*worn) : nullptr;
}

void HeroSave::SetSkin(int heroId) {
    Skin = heroId;
    Calculator();
    On::SetSkin.Post(heroId);
}

void HeroSave::SetPet(int petId) {
    Pet = petId;
    Calculator();
    On::SetPet.Post(petId);
}

void HeroSave::Calculator() {
    auto* pet = Save::Pet.FindPet(Pet);
    auto* skin = Save::Skin.FindHero(Skin);
    auto* row = Base::Hero.Find(Skin);
    int levels = (pet ? pet->Level + 1 : 0) + (skin ? skin->Level + 1 : 0);
    Power = uint64_t(std::nearbyint(Constant::CofLevelHero * float(levels) + float(row ? row->Power : 0)));
    for (auto [slot, id] : Equipments)
        if (auto* item = Save::Equipment.FindEquipment(id)) Power += item->Power;
}

void HeroSave::Clear() {
    PerHp = 1;
    LearntHp = 0;
    SetLevel(0, 0);
}

// Synchronizes the equipment slots with the `Equiped` flags of the pieces, because either record may have been lost.
static void SynchronizeSlots(std::map<EquipmentType, int>& slots) {
    std::erase_if(slots, [](auto& worn) {
        auto* piece = Save::Equipment.FindEquipment(worn.second);
        return !piece || !piece->FindTableRow() || piece->Type() != worn.first;
    });
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (!piece.Equiped || !piece.FindTableRow()) continue;
        slots.try_emplace(piece.Type(), id);
    }
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        const int* worn = FindValue(slots, piece.Type());
        piece.SetEquip(worn && *worn == id);
    }
}

void HeroSave::Fix() {
    Value previous = MakeValue(*this);
    if (!Save::Skin.FindHero(Skin) || !Base::Hero.Find(Skin)) Skin = 0;
    if (!Save::Pet.FindPet(Pet) || !Base::Pet.Find(Pet)) Pet = -1;
    SynchronizeSlots(Equipments);
    if (MakeValue(*this) == previous) return;
    Calculator();
    Save();
}
