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

void UIPet::OnWake() {
    UICollection::OnWake();
    Listen(On::SetPet, &UIPet::OnSelectedForBattle);
}

std::vector<CollectionEntry> UIPet::GetEntries() const {
    std::vector<CollectionEntry> pets;
    for (auto& row : Base::Pet) {
        PetSave* owned = Save::Pet.FindPet(row.Id);
        pets.push_back({.Id = row.Id,
                        .Picture = "Pet/" + std::to_string(row.Id),
                        .Cost = row.Cost,
                        .IsOwned = bool(owned),
                        .IsNew = owned && owned->IsNew,
                        .IsChosen = row.Id == Save::Hero.Pet,
                        .Rank = owned ? owned->Level + 1 : 0});
    }
    return pets;
}

void UIPet::ShowDetails() {
    PetSave* owned = Save::Pet.FindPet(viewedId);
    int level = owned ? owned->Level : 0;
    std::string id = std::to_string(viewedId);
    GetPanel<UIHero>().SetViewPet(viewedId);
    txtName->SetText(Tr("Pet/Name_" + id));
    txtLevel->SetTerm("Lv.{0}", {level + 1});
    ShowSkill("Pet/NameSkill_" + id, "Pet/DescSkill_" + id, "PetSkill/" + id);

    bool givesHealth = PetUtils::GetStatMul(viewedId, level, Stat::PerHp) > 0;
    Stat supported = givesHealth ? Stat::PerHp : Stat::PerDmg;
    std::string percent = FormatNumber(PetUtils::GetStatMul(viewedId, level, supported) * 100, "0.##");
    iconStatImg->SetPicture("IconStat/" + GetEnumName(supported));
    txtDmg->SetText(Tr("NewPet/StatSupport", percent, Tr(givesHealth ? "Health" : "Damage")));
    fragmentPetGO->SetActive(viewedId == Save::Hero.Pet && Base::UpgradePet.Find(level + 1));
    buttonRestoreGO->SetActive(viewedId == Save::Hero.Pet && level > 0);
}

Object* UIPet::UpdateUpgradeButton() {
    auto* next = Base::UpgradePet.Find(Save::Pet.FindPet(viewedId)->Level + 1);
    if (!next) return btnMax;
    int fragments = GetValueOrDefault(Save::User.Fragment, EquipmentType::Pet);
    ShowPrice(*txtUpgrade, *imgUpgrade, next->Currency);
    fragmentAmountRequireTxt->SetText(Format("<color={0}>{1}</color>/{2}",
                                             fragments < next->Fragment ? "#FF6A6A" : "#FFFFFF",
                                             MathExtension::Show(fragments), next->Fragment));
    SetButtonReady(*btnUpgrade, *objNoti, fragments >= next->Fragment && Save::User.HasCurrency(next->Currency));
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
    const UpgradePetEntity& next = Base::UpgradePet[pet.Level + 1];
    if (GetValueOrDefault(Save::User.Fragment, EquipmentType::Pet) < next.Fragment)
        return ShowToast("You don't have enough resources");
    if (!CanPay(next.Currency)) return;
    uint64_t power = Save::Hero.Power;
    pet.Upgrade();
    Save::User.SubtractFragment(EquipmentType::Pet, next.Fragment);
    Pay(next.Currency);
    Save::General.UpPet();
    SaveGameAndPlayUpgradeEffects(power);
}

void UIPet::RevertPetOnClicked() { GetPanel<UIRevertPet>().Show(viewedId); }

COMPONENT(UIPet, UICollection)
