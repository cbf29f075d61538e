// The dots that tell of something new on the Hero tab.
#include "content/progression/Upgrade.h"
#include "panels/UINoti.h"
#include "save/Search.h"
#include "save/player/Fusion.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Skins.h"
#include "save/player/User.h"

namespace {
// Something better lies in the bag.
class UINotiEquipment : public UINoti {
    bool HasNoti() override { return !Save::Hero.FindBetterEquipment().empty(); }
};
COMPONENT(UINotiEquipment, UINoti)

// Something can be fused.
class DotBlacksmith : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(Save::Equipment.Dictionary, [partners = Fusion::FusionCandidates()](auto& piece) {
            return partners.CanFuse(piece.second);
        });
    }
};
COMPONENT(DotBlacksmith, UINoti)

bool HasNew(auto& record) {
    return std::ranges::any_of(record.GetOwnedIds(), [&record](int id) { return record.Find(id)->IsNew; });
}

// A hero has come, or the chosen one can have a star.
class UINotiSkin : public UINoti {
    bool HasNoti() override {
        SkinSave* chosen = Save::Skin.Find(Save::Hero.Skin);
        return HasNew(Save::Skin) || (chosen && chosen->CanUpgradeStar());
    }
};
COMPONENT(UINotiSkin, UINoti)

// A pet has come, or there are fragments enough for the chosen one.
class UINotiPet : public UINoti {
    bool HasNoti() override {
        PetSave* chosen = Save::Pet.Find(Save::Hero.Pet);
        if (!chosen) return false;
        auto* next = Base::UpgradePet.Find(chosen->Level + 1);
        return HasNew(Save::Pet) || (next && GetAmount(Save::User.Fragment, EquipmentType::Pet) >= next->Fragment);
    }
};
COMPONENT(UINotiPet, UINoti)
}  // namespace
