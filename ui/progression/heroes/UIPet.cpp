// The page with the player's pets. The base class UICollection lists the pets that GetEntries() returns. When the
// player taps a pet, it calls ShowDetails(). UpgradingPets.cpp contains the upgrades.
#include "ui/progression/heroes/UIPet.h"

#include "content/progression/Pet.h"
#include "content/progression/Upgrade.h"
#include "engine/device/Language.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Strength.h"
#include "ui/progression/UIHero.h"

namespace {
CollectionEntry CreateEntry(const PetEntity& pet) {
    CollectionEntry entry{.Id = pet.Id,
                          .Picture = "Pet/" + std::to_string(pet.Id),
                          .UnlockMethod = pet.Cost,
                          .IsChosen = pet.Id == Save::Hero.Pet};
    if (const PetSave* ownedPet = Save::Pet.FindPet(pet.Id)) {
        entry.IsOwned = true;
        entry.IsNew = ownedPet->IsNew;
        entry.Level = ownedPet->Level + 1;  // the saved level counts from 0, the displayed one from 1
    }
    return entry;
}
}  // namespace

void UIPet::OnWake() {
    UICollection::OnWake();
    Listen(On::SetPet, &UIPet::OnSelectedForBattle);
}

std::vector<CollectionEntry> UIPet::GetEntries() const {
    std::vector<CollectionEntry> entries;
    for (const PetEntity& pet : Base::Pet) entries.push_back(CreateEntry(pet));
    return entries;
}

void UIPet::ShowDetails() {
    const PetSave* ownedPet = Save::Pet.FindPet(displayedId);
    const int level = ownedPet ? ownedPet->Level : 0;
    const std::string id = std::to_string(displayedId);
    GetPanel<UIHero>().ShowLargePet(displayedId);
    txtName->SetText(Tr("Pet/Name_" + id));
    txtLevel->SetTerm("Lv.{0}", {level + 1});
    ShowSkill("Pet/NameSkill_" + id, "Pet/DescSkill_" + id, "PetSkill/" + id);
    ShowBonusForHero(level);
    ShowFragmentPriceAndResetButton(level);
}

// Shows the price in fragments and the button that resets the pet's levels. Hides them if the pet is not selected for
// battle, because players can upgrade only the selected pet.
void UIPet::ShowFragmentPriceAndResetButton(int petLevel) {
    const bool isSelectedForBattle = displayedId == Save::Hero.Pet;
    const bool hasNextLevel = Base::UpgradePet.Find(petLevel + 1);
    const bool hasUpgrades = petLevel > 0;
    fragmentPetGO->SetActive(isSelectedForBattle && hasNextLevel);
    buttonRestoreGO->SetActive(isSelectedForBattle && hasUpgrades);
}

// Shows how much the pet increases the hero's health or damage.
void UIPet::ShowBonusForHero(int petLevel) {
    const bool increasesHealth = PetUtils::GetPetBonus(displayedId, petLevel, Stat::PerHp) > 0;
    const Stat increasedStat = increasesHealth ? Stat::PerHp : Stat::PerDmg;
    const std::string statName = Tr(increasesHealth ? "Health" : "Damage");
    const float percentage = PetUtils::GetPetBonus(displayedId, petLevel, increasedStat) * 100;
    iconStatImg->SetPicture("IconStat/" + GetEnumName(increasedStat));
    BonusForHero().SetText(Tr("NewPet/StatSupport", FormatNumber(percentage, "0.##"), statName));
}

void UIPet::SelectDisplayedEntryForBattle() { Save::Hero.SetPet(displayedId); }
void UIPet::UnlockDisplayedEntry() { Save::Pet.AddPet(displayedId); }

void UIPet::MarkDisplayedEntryAsSeen() {
    Save::Pet.FindPet(displayedId)->Old();  // resets `IsNew`
    Save::MarkRecordsChanged();
}

COMPONENT(UIPet, UICollection);
