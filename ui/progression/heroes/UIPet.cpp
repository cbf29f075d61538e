// The page with the player's pets. The list and most buttons are those of UICollection, which the page with the
// heroes also uses.
#include "ui/progression/heroes/UIPet.h"

#include "content/progression/Pet.h"
#include "content/progression/Upgrade.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/Strength.h"
#include "save/player/User.h"
#include "ui/progression/UIHero.h"
#include "ui/progression/UIRevert.h"

namespace {
CollectionEntry CreateEntry(const PetEntity& pet) {
    CollectionEntry entry{.Id = pet.Id,
                          .Picture = "Pet/" + std::to_string(pet.Id),
                          .UnlockMethod = pet.Cost,
                          .IsChosen = pet.Id == Save::Hero.Pet};
    if (const PetSave* ownedPet = Save::Pet.FindPet(pet.Id)) {
        entry.IsOwned = true;
        entry.IsNew = ownedPet->IsNew;
        entry.Level = ownedPet->Level + 1;
    }
    return entry;
}

int GetOwnedPetFragments() { return GetValueOrDefault(Save::User.Fragment, EquipmentType::Pet); }

// Formats an owned amount and a price, for example "3/5". The owned amount is red if it is less than the price.
std::string FormatFragmentPrice(int ownedAmount, int price) {
    constexpr const char *red = "#FF6A6A", *white = "#FFFFFF";
    const bool isAffordable = ownedAmount >= price;
    return Format("<color={0}>{1}</color>/{2}", isAffordable ? white : red, MathExtension::Show(ownedAmount), price);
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
    GetPanel<UIHero>().SetViewPet(displayedId);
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
    const bool increasesHealth = PetUtils::GetStatMul(displayedId, petLevel, Stat::PerHp) > 0;
    const Stat increasedStat = increasesHealth ? Stat::PerHp : Stat::PerDmg;
    const std::string statName = Tr(increasesHealth ? "Health" : "Damage");
    const float percentage = PetUtils::GetStatMul(displayedId, petLevel, increasedStat) * 100;
    iconStatImg->SetPicture("IconStat/" + GetEnumName(increasedStat));
    txtDmg->SetText(Tr("NewPet/StatSupport", FormatNumber(percentage, "0.##"), statName));
}

PetSave& UIPet::GetDisplayedPet() const { return Save::Pet.Dictionary.at(displayedId); }

const UpgradePetEntity* UIPet::FindNextLevel() const { return Base::UpgradePet.Find(GetDisplayedPet().Level + 1); }

Object* UIPet::GetUpgradeButton() const { return FindNextLevel() ? btnUpgrade : btnMax; }

void UIPet::UpdateUpgradePrice() {
    const UpgradePetEntity* nextLevel = FindNextLevel();
    if (!nextLevel) return;
    const int ownedFragments = GetOwnedPetFragments();
    const bool isAffordable = ownedFragments >= nextLevel->Fragment && Save::User.HasCurrency(nextLevel->Currency);
    ShowPrice(*txtUpgrade, *imgUpgrade, nextLevel->Currency);
    fragmentAmountRequireTxt->SetText(FormatFragmentPrice(ownedFragments, nextLevel->Fragment));
    SetButtonReady(*btnUpgrade, *objNoti, isAffordable);
}

void UIPet::SelectDisplayedEntryForBattle() { Save::Hero.SetPet(displayedId); }
void UIPet::UnlockDisplayedEntry() { Save::Pet.Open(displayedId, true); }

void UIPet::MarkDisplayedEntryAsSeen() {
    Save::Pet.FindPet(displayedId)->Old();  // the pet is no longer marked as new
    Save::MarkRecordsChanged();
}

void UIPet::Upgrade() {
    const UpgradePetEntity& nextLevel = Base::UpgradePet[GetDisplayedPet().Level + 1];
    const bool hasEnoughFragments = GetOwnedPetFragments() >= nextLevel.Fragment;
    if (!hasEnoughFragments) {
        ShowToast("You don't have enough resources");
        return;
    }
    const bool isPaid = Pay(nextLevel.Currency);  // otherwise, Pay() shows a toast
    if (!isPaid) return;
    const uint64_t previousPower = Save::Hero.Power;
    Save::User.SubtractFragment(EquipmentType::Pet, nextLevel.Fragment);
    GetDisplayedPet().Upgrade();
    Save::General.UpPet();  // counts the upgrade for the statistics
    SaveGameAndPlayUpgradeEffects(previousPower);
}

void UIPet::RevertPetOnClicked() { GetPanel<UIRevertPet>().Show(displayedId); }

COMPONENT(UIPet, UICollection);
