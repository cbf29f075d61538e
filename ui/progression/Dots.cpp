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
    bool HasNoti() override { return !Save::Hero.FindBetterEquipment().empty(); }
};
COMPONENT(UINotiEquipment, UINoti)

// The dot is visible if the player can fuse equipment.
class DotBlacksmith : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(Save::Equipment.Dictionary, [candidates = Fusion::FusionCandidates()](auto& piece) {
            return candidates.CanFuse(piece.second);
        });
    }
};
COMPONENT(DotBlacksmith, UINoti)

bool HasNewHero() {
    return std::ranges::any_of(Save::Skin.GetOwnedHeroIds(), [](int id) { return Save::Skin.FindHero(id)->IsNew; });
}

bool HasNewPet() {
    return std::ranges::any_of(Save::Pet.GetOwnedPetIds(), [](int id) { return Save::Pet.FindPet(id)->IsNew; });
}

// The dot is visible if there is a new hero or if the selected hero can get a star.
class UINotiSkin : public UINoti {
    bool HasNoti() override {
        SkinSave* selected = Save::Skin.FindHero(Save::Hero.Skin);
        return HasNewHero() || (selected && selected->CanUpgradeStar());
    }
};
COMPONENT(UINotiSkin, UINoti)

// The dot is visible if there is a new pet or if the player has enough fragments to upgrade the selected pet.
class UINotiPet : public UINoti {
    bool HasNoti() override {
        PetSave* selected = Save::Pet.FindPet(Save::Hero.Pet);
        if (!selected) return false;
        auto* next = Base::UpgradePet.Find(selected->Level + 1);
        return HasNewPet() || (next && GetValueOrDefault(Save::User.Fragment, EquipmentType::Pet) >= next->Fragment);
    }
};
COMPONENT(UINotiPet, UINoti)
}  // namespace
