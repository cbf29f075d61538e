#include "ui/shop/chests/UIGachaRate.h"

#include "content/Constant.h"
#include "content/progression/Banner.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "panels/rewards/EquipmentPictures.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

void UIGachaRateItem::SetRate(float rate) {
    const float percentage = rate * 100;
    txtRate->SetText(Format("{0:0.##}%", percentage));
}

void UIGachaRate::ShowDropRates(ChestType chestType) {
    if (IsActive()) return;
    ClearRates();
    const bool isChest = chestType == ChestType::Silver || chestType == ChestType::Royal;
    if (isChest && Base::Chest.Find(chestType)) ShowChestRates(Base::Chest[chestType]);
    if (chestType == ChestType::BannerS) ShowBannerRates(Save::RemoteConfig.HeroBannerS());
    Show();
}

void UIGachaRate::ClearRates() {
    const Weights noRarities;
    ShowRarityRates(noRarities);
    gachaRateItemHero->Owner().SetActive(false);
    txtNote->Owner().SetActive(false);
}

void UIGachaRate::ShowRarityRates(const Weights& rarityRates) {
    std::vector<RarityEquipment> possibleRarities;
    for (RarityEquipment rarity : GetEnumValues<RarityEquipment>())
        if (rarityRates[int(rarity)] > 0) possibleRarities.push_back(rarity);
    FillRows(*scrollContent, *gachaRateItemPrefab, possibleRarities,
             [&rarityRates](UIGachaRateItem& row, RarityEquipment rarity) {
                 row.imgRarity->SetPicture(EquipmentPictures::GetFramePictureName(rarity));
                 row.txtDesc->SetText(Tr("GachaRate/Gear", Tr(GetEnumName(rarity))));
                 row.SetRate(rarityRates[int(rarity)]);
             });
}

void UIGachaRate::ShowChestRates(const ChestEntity& chest) {
    ShowRarityRates(chest.Rarity);
    txtNote->Owner().SetActive(Constant::ChestSpecial.contains(chest.Type));
    txtNote->SetText(Tr("GachaRate/Chest"));
}

void UIGachaRate::ShowBannerRates(int heroId) {
    const SBannerEntity* banner = Base::SBanner.Find(heroId);
    if (!banner) return;
    ShowRarityRates(banner->Rarity);
    gachaRateItemHero->Owner().SetActive(true);
    gachaRateItemHero->imgRarity->SetPicture("SBanner/" + std::to_string(heroId));
    gachaRateItemHero->SetRate(banner->HeroRate);
    txtNote->Owner().SetActive(true);
    txtNote->SetText(Tr("GachaRate/Banner", Tuning().GachaHero_StockOneDay, Tuning().GachaHero_MaxOneDay));
}

COMPONENT(UIGachaRateItem);
COMPONENT(UIGachaRate, UIBackableView);
