// Notification dots for the Hero tab.
#include "content/progression/Upgrade.h"
#include "panels/UINoti.h"
#include "save/Search.h"
#include "save/player/Fusion.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"

namespace {
// The dot is visible if the player owns better equipment than the hero wears.
class UINotiEquipment : public UINoti {
    bool HasNoti() override { return !Save::Hero.FindBetterEquipmentIds().empty(); }
};
COMPONENT(UINotiEquipment, UINoti);

// The dot is visible if the player can fuse equipment.
class DotBlacksmith : public UINoti {
    bool HasNoti() override {
        const Fusion::FusionCandidates candidates;
        for (auto& [id, equipment] : Save::Equipment.Pieces())
            if (candidates.CanFuse(equipment)) return true;
        return false;
    }
};
COMPONENT(DotBlacksmith, UINoti);

bool HasNewHero() {
    return std::ranges::any_of(Save::Skin.GetOwnedHeroIds(),
                               [](int heroId) { return Save::Skin.FindHero(heroId)->IsNew; });
}

bool HasNewPet() {
    return std::ranges::any_of(Save::Pet.GetOwnedPetIds(), [](int petId) { return Save::Pet.FindPet(petId)->IsNew; });
}

bool HasFragmentsForNextLevel(const PetSave& pet) {
    const UpgradePetEntity* nextLevel = Base::UpgradePet.Find(pet.Level + 1);
    return nextLevel && GetValueOrDefault(Save::User.Fragment, EquipmentType::Pet) >= nextLevel->Fragment;
}

// The dot is visible if there is a new hero or if the selected hero can get a star.
class UINotiSkin : public UINoti {
    bool HasNoti() override {
        const SkinSave* selectedHero = Save::Skin.FindHero(Save::Hero.SelectedHero());
        return HasNewHero() || (selectedHero && selectedHero->CanUpgradeStar());
    }
};
COMPONENT(UINotiSkin, UINoti);

// The dot is visible if there is a new pet or if the player has enough fragments to upgrade the selected pet. It is
// always hidden while no pet is selected.
class UINotiPet : public UINoti {
    bool HasNoti() override {
        const PetSave* selectedPet = Save::Pet.FindPet(Save::Hero.Pet);
        return selectedPet && (HasNewPet() || HasFragmentsForNextLevel(*selectedPet));
    }
};
COMPONENT(UINotiPet, UINoti);
}  // namespace
