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

void HeroSave::Equip(EquipmentType slot, int id) {
    UnEquip(slot);
    Equipments[slot] = id;
    if (auto* item = Save::Equipment.Find(id)) item->SetEquip(true);
}

std::map<EquipmentType, int> HeroSave::FindBetterEquipment() const {
    std::map<EquipmentType, int> better;
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (piece.Equiped || !piece.FindRow()) continue;
        const int* bestId = FindValue(better, piece.Type());
        if (!bestId) bestId = FindValue(Equipments, piece.Type());
        auto* best = bestId ? Save::Equipment.Find(*bestId) : nullptr;
        if (!best || piece.Power > best->Power) better[piece.Type()] = id;
    }
    return better;
}

bool HeroSave::HasRarerAfterReset() const {
    HeroSave heroWithoutGear = *this;
    heroWithoutGear.Equipments.clear();
    for (auto [slot, id] : heroWithoutGear.FindBetterEquipment()) {
        const EquipmentSave* best = Save::Equipment.Find(id);
        const EquipmentSave* worn = FindWorn(slot);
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
    if (auto* item = Save::Equipment.Find(worn->second)) item->SetEquip(false);
    Equipments.erase(worn);
}

const EquipmentSave* HeroSave::FindWorn(EquipmentType slot) const {
    const int* worn = FindValue(Equipments, slot);
    return worn ? Save::Equipment.Find(*worn) : nullptr;
}

void HeroSave::SetSkin(int hero) {
    Skin = hero;
    Calculator();
    On::SetSkin.Post(hero);
}

void HeroSave::SetPet(int pet) {
    Pet = pet;
    Calculator();
    On::SetPet.Post(pet);
}

void HeroSave::Calculator() {
    auto* pet = Save::Pet.Find(Pet);
    auto* skin = Save::Skin.Find(Skin);
    auto* row = Base::Hero.Find(Skin);
    int levels = (pet ? pet->Level + 1 : 0) + (skin ? skin->Level + 1 : 0);
    Power = uint64_t(std::nearbyint(Constant::CofLevelHero * float(levels) + float(row ? row->Power : 0)));
    for (auto [slot, id] : Equipments)
        if (auto* item = Save::Equipment.Find(id)) Power += item->Power;
}

void HeroSave::Clear() {
    PerHp = 1;
    LearntHp = 0;
    SetLevel(0, 0);
}

// Synchronizes the equipment slots with the `Equiped` flags of the pieces, because either record may have been lost.
static void SynchronizeSlots(std::map<EquipmentType, int>& slots) {
    std::erase_if(slots, [](auto& worn) {
        auto* piece = Save::Equipment.Find(worn.second);
        return !piece || !piece->FindRow() || piece->Type() != worn.first;
    });
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        if (!piece.Equiped || !piece.FindRow()) continue;
        slots.try_emplace(piece.Type(), id);
    }
    for (auto& [id, piece] : Save::Equipment.Dictionary) {
        const int* worn = FindValue(slots, piece.Type());
        piece.SetEquip(worn && *worn == id);
    }
}

void HeroSave::Fix() {
    Value previous = WriteValue(*this);
    if (!Save::Skin.Find(Skin) || !Base::Hero.Find(Skin)) Skin = 0;
    if (!Save::Pet.Find(Pet) || !Base::Pet.Find(Pet)) Pet = -1;
    SynchronizeSlots(Equipments);
    if (WriteValue(*this) == previous) return;
    Calculator();
    Save();
}
