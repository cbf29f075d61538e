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
    const PetSave* ownedPet = Save::Pet.FindPet(pet.Id);
    CollectionEntry entry;
    entry.Id = pet.Id;
    entry.Picture = "Pet/" + std::to_string(pet.Id);
    entry.Source = pet.Cost;
    entry.IsChosen = pet.Id == Save::Hero.Pet;
    if (ownedPet) {
        entry.IsOwned = true;
        entry.IsNew = ownedPet->IsNew;
        entry.Rank = ownedPet->Level + 1;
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
    const PetSave* ownedPet = Save::Pet.FindPet(viewedId);
    const int level = ownedPet ? ownedPet->Level : 0;
    const std::string id = std::to_string(viewedId);
    GetPanel<UIHero>().SetViewPet(viewedId);
    txtName->SetText(Tr("Pet/Name_" + id));
    txtLevel->SetTerm("Lv.{0}", {level + 1});
    ShowSkill("Pet/NameSkill_" + id, "Pet/DescSkill_" + id, "PetSkill/" + id);
    ShowHeroBonus(level);
    const bool isSelectedForBattle = viewedId == Save::Hero.Pet;
    const bool isMaxLevel = !Base::UpgradePet.Find(level + 1);
    fragmentPetGO->SetActive(isSelectedForBattle && !isMaxLevel);
    buttonRestoreGO->SetActive(isSelectedForBattle && level > 0);
}

// Shows how much the pet increases the hero's health or damage.
void UIPet::ShowHeroBonus(int level) {
    const bool increasesHealth = PetUtils::GetStatMul(viewedId, level, Stat::PerHp) > 0;
    const Stat increasedStat = increasesHealth ? Stat::PerHp : Stat::PerDmg;
    const std::string statName = Tr(increasesHealth ? "Health" : "Damage");
    const float percentage = PetUtils::GetStatMul(viewedId, level, increasedStat) * 100;
    iconStatImg->SetPicture("IconStat/" + GetEnumName(increasedStat));
    txtDmg->SetText(Tr("NewPet/StatSupport", FormatNumber(percentage, "0.##"), statName));
}

Object* UIPet::UpdateUpgradeButton() {
    const int level = Save::Pet.FindPet(viewedId)->Level;
    const UpgradePetEntity* nextLevel = Base::UpgradePet.Find(level + 1);
    if (!nextLevel) return btnMax;
    const int ownedFragments = GetOwnedPetFragments();
    const bool isAffordable = ownedFragments >= nextLevel->Fragment && Save::User.HasCurrency(nextLevel->Currency);
    ShowPrice(*txtUpgrade, *imgUpgrade, nextLevel->Currency);
    fragmentAmountRequireTxt->SetText(FormatFragmentPrice(ownedFragments, nextLevel->Fragment));
    SetButtonReady(*btnUpgrade, *objNoti, isAffordable);
    return btnUpgrade;
}

void UIPet::SelectViewedEntryForBattle() { Save::Hero.SetPet(viewedId); }
void UIPet::UnlockViewedEntry() { Save::Pet.Open(viewedId, true); }

void UIPet::MarkViewedEntryAsSeen() {
    Save::Pet.FindPet(viewedId)->Old();
    Save::MarkRecordsChanged();
}

void UIPet::Upgrade() {
    PetSave& pet = *Save::Pet.FindPet(viewedId);
    const UpgradePetEntity& nextLevel = Base::UpgradePet[pet.Level + 1];
    if (GetOwnedPetFragments() < nextLevel.Fragment) {
        ShowToast("You don't have enough resources");
        return;
    }
    if (!CanPay(nextLevel.Currency)) return;
    const uint64_t previousPower = Save::Hero.Power;
    pet.Upgrade();
    Save::User.SubtractFragment(EquipmentType::Pet, nextLevel.Fragment);
    Pay(nextLevel.Currency);
    Save::General.UpPet();
    SaveGameAndPlayUpgradeEffects(previousPower);
}

void UIPet::RevertPetOnClicked() { GetPanel<UIRevertPet>().Show(viewedId); }

COMPONENT(UIPet, UICollection);
