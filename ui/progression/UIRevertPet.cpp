#include "content/progression/Upgrade.h"
#include "framework/Events.h"
#include "save/Tuning.h"
#include "save/player/Pets.h"
#include "ui/progression/UIRevert.h"

COMPONENT(UIRevertPet, UIRevert);

void UIRevertPet::Show(int petId) {
    id = petId;
    const int level = Save::Pet.FindPet(id)->Level;
    for (Image* image : {sourcePet, resultPet}) image->SetPicture("Pet/" + std::to_string(id));
    txtLevel->SetTerm("Lv.{0}", {level + 1});  // levels count from 0
    ResetTerms terms{.RefundedFraction = Tuning().RevertPet_Percent,
                     .RefundedFragments = {.Type = EquipmentType::Pet},
                     .Price = uint64_t(Tuning().RevertPet_Price)};
    for (int upgrade = 1; upgrade <= level; upgrade++) {
        terms.SpentCoins += Base::UpgradePet[upgrade].Currency.Value;
        terms.RefundedFragments.Amount += Base::UpgradePet[upgrade].Fragment;
    }
    OfferLevelReset(terms);
}

void UIRevertPet::ResetLevels() { Save::Pet.FindPet(id)->Level = 0; }

void UIRevertPet::NotifyLevelsReset() { On::RevertPet.Post(id); }
