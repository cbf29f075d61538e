// Upgrades of the selected pet. Each level costs fragments and a currency.
#include "content/progression/Upgrade.h"
#include "engine/base/Format.h"
#include "framework/Texts.h"
#include "panels/SceneRoot.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Pay.h"
#include "save/Search.h"
#include "save/player/General.h"
#include "save/player/Hero.h"
#include "save/player/Pets.h"
#include "save/player/User.h"
#include "ui/progression/UIRevert.h"
#include "ui/progression/heroes/UIPet.h"

namespace {
int GetOwnedPetFragments() { return GetValueOrDefault(Save::User.Fragment, EquipmentType::Pet); }

// Formats an owned amount and a price, for example "3/5". The owned amount is red if it is less than the price.
std::string FormatFragmentPrice(int ownedAmount, int price) {
    constexpr const char *red = "#FF6A6A", *white = "#FFFFFF";
    const bool isAffordable = ownedAmount >= price;
    return Format("<color={0}>{1}</color>/{2}", isAffordable ? white : red, MathExtension::Show(ownedAmount), price);
}
}  // namespace

PetSave& UIPet::GetDisplayedPet() const { return Save::Pet.Dictionary.at(displayedId); }

const UpgradePetEntity* UIPet::FindNextLevel() const { return Base::UpgradePet.Find(GetDisplayedPet().Level + 1); }

const Object& UIPet::GetUpgradeButton() const { return FindNextLevel() ? *btnUpgrade : *btnMax; }

void UIPet::ShowUpgradePrice() {
    const UpgradePetEntity* nextLevel = FindNextLevel();
    if (!nextLevel) return;
    const int ownedFragments = GetOwnedPetFragments();
    const bool isAffordable = ownedFragments >= nextLevel->Fragment && Save::User.HasCurrency(nextLevel->Currency);
    ShowPrice(*txtUpgrade, *imgUpgrade, nextLevel->Currency);
    fragmentAmountRequireTxt->SetText(FormatFragmentPrice(ownedFragments, nextLevel->Fragment));
    SetButtonReady(*btnUpgrade, *objNoti, isAffordable);
}

void UIPet::Upgrade() {
    const UpgradePetEntity* nextLevel = FindNextLevel();
    if (!nextLevel) return;
    if (GetOwnedPetFragments() < nextLevel->Fragment) {
        ShowToast("You don't have enough resources");
        return;
    }
    const bool isPaid = Pay(nextLevel->Currency);  // otherwise, Pay() shows a toast
    if (!isPaid) return;
    const uint64_t previousPower = Save::Hero.Power;
    Save::User.SubtractFragment(EquipmentType::Pet, nextLevel->Fragment);
    GetDisplayedPet().Upgrade();
    Save::General.UpPet();  // counts the upgrade for the statistics
    SaveGameAndPlayUpgradeEffects(previousPower);
}

void UIPet::RevertPetOnClicked() { GetPanel<UIRevertPet>().Show(displayedId); }
