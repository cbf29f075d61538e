/*
 * Lists the odds of a chest or of the current banner, with one row for each rarity that can occur.
 * ShowDropRates() clears the old content, fills in the rates from the chest or banner data, and
 * opens the panel last. If it finds no data for the type, the panel still opens, but without
 * rates.
 */
#include "ui/shop/chests/UIGachaRate.h"

#include "content/Constant.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "panels/rewards/EquipmentPictures.h"
#include "save/RemoteConfig.h"
#include "save/Tuning.h"

namespace {
// Returns nullptr if there is no banner now. A banner has the ID of the hero that it features.
const SBannerEntity* FindCurrentBanner() { return Base::SBanner.Find(Save::RemoteConfig.HeroBannerS()); }
}  // namespace

// Takes a fraction, not a percentage, and shows at most two decimals: 0.125 becomes "12.5%".
void UIGachaRateItem::SetRate(float rate) { txtRate->SetText(Format("{0:0.##}%", rate * 100)); }

void UIGachaRate::ShowDropRates(ChestType chestType) {
    if (IsActive()) return;
    // Needed before each filling, because the path for chests never touches the hero row. Without
    // this, the row of a banner would remain visible above the rates of a chest.
    ClearDropRates();
    const bool isChest = chestType == ChestType::Silver || chestType == ChestType::Royal;
    if (isChest && Base::Chest.Find(chestType)) ShowChestDropRates(Base::Chest[chestType]);
    const SBannerEntity* banner = chestType == ChestType::BannerS ? FindCurrentBanner() : nullptr;
    if (banner) ShowBannerDropRates(*banner);
    Show();
}

void UIGachaRate::ClearDropRates() {
    // Without weights above 0, no rarity qualifies, so the list is left without rows.
    ShowRarityDropRates({});
    gachaRateItemHero->Owner().SetActive(false);
    txtNote->Owner().SetActive(false);
}

void UIGachaRate::ShowRarityDropRates(const Weights& rarityRates) {
    std::vector<RarityEquipment> possibleRarities;
    for (RarityEquipment rarity : GetEnumValues<RarityEquipment>())
        if (rarityRates[int(rarity)] > 0) possibleRarities.push_back(rarity);
    // Rows are matched by rarity, not by position, because rarities with a rate of 0 get no row.
    // If the rates at indices 0, 1 and 2 are 0.7, 0 and 0.3, the second row shows index 2 with
    // "30%".
    FillRows(*scrollContent, *gachaRateItemPrefab, possibleRarities,
             [&rarityRates](UIGachaRateItem& row, RarityEquipment rarity) {
                 row.imgRarity->SetPicture(EquipmentPictures::GetFramePictureName(rarity));
                 row.txtDesc->SetText(Tr("GachaRate/Gear", Tr(GetEnumName(rarity))));
                 row.SetRate(rarityRates[int(rarity)]);
             });
}

void UIGachaRate::ShowChestDropRates(const ChestEntity& chest) {
    ShowRarityDropRates(chest.Rarity);
    txtNote->Owner().SetActive(Constant::ChestSpecial.contains(chest.Type));
    txtNote->SetText(Tr("GachaRate/Chest"));
}

void UIGachaRate::ShowBannerDropRates(const SBannerEntity& banner) {
    ShowRarityDropRates(banner.Rarity);
    ShowHeroDropRate(banner);
    txtNote->Owner().SetActive(true);
    // At most this number of heroes are drawn by chance in a round, which has this number of draws.
    txtNote->SetText(Tr("GachaRate/Banner", Tuning().GachaHero_StockOneDay, Tuning().GachaHero_MaxOneDay));
}

void UIGachaRate::ShowHeroDropRate(const SBannerEntity& banner) {
    gachaRateItemHero->Owner().SetActive(true);
    gachaRateItemHero->imgRarity->SetPicture("SBanner/" + std::to_string(banner.Id));
    // The hero's rate is stored apart from the rarity weights, so it gets its own row outside the
    // list.
    gachaRateItemHero->SetRate(banner.HeroRate);
}

COMPONENT(UIGachaRateItem);
COMPONENT(UIGachaRate, UIBackableView);
