/*
 * Fills the banner preview with its clip, prices and best rewards, and hands chest openings over
 * to the caller. Show() keeps the callback and the address of the banner. Open() later runs that
 * callback and rebuilds the reward list from the same banner, so the banner must outlive its use
 * by the panel.
 */
#include "ui/shop/banner/UIPreviewBanner.h"

#include "content/Constant.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "panels/rewards/HeroRewardName.h"
#include "panels/rewards/UIRewardItem.h"

namespace {
LootData CreateSpecialEpicEquipment(int equipmentRow) {
    EquipmentDataSuper equipment;
    equipment.Id = equipmentRow;
    equipment.Rarity = RarityEquipment::Epic;
    equipment.IsSuper = true;
    return equipment;
}

// The hero, or what replaces it, comes first. One epic super piece follows for each configured
// row, in the configured order.
std::vector<LootData> GetBestRewards(const SBannerEntity& banner) {
    const LootData heroReward = Utils::ReplaceDuplicateWithResource({LootType::Hero, banner.Id});
    std::vector<LootData> bestRewards = {heroReward};
    for (int equipmentRow : Constant::ConfigItemsHero) bestRewards.push_back(CreateSpecialEpicEquipment(equipmentRow));
    return bestRewards;
}
}  // namespace

void UIPreviewBanner::Show(const SBannerEntity& banner, HeroType heroInVideo, std::function<void(int)> onOpenChests) {
    // While the panel is open, a second call changes nothing: the first banner, callback and clip
    // stay.
    if (IsActive()) return;
    openChests = std::move(onOpenChests);
    ShowBanner(banner);
    UIBackableView::Show();
    player->PlayLooping(Format("SBanner_{0}", int(heroInVideo)));
}

void UIPreviewBanner::ShowBanner(const SBannerEntity& banner) {
    shownBanner = &banner;
    ShowBestRewards();
    headerPreviewHeroImage->SetPicture("SBanner/" + std::to_string(banner.Id));
    prices->ShowPrices(banner);
}

void UIPreviewBanner::Hide() {
    player->Stop();
    UIBackableView::Hide();
}

void UIPreviewBanner::ShowBestRewards() {
    UIRewardItem::ReplaceIcons(GetBestRewards(*shownBanner), *lootContent);
    hintTMP->SetText(Tr("SBanner/DescPreview", GetHeroRewardName(shownBanner->Id)));
}

// Needs an earlier Show(), which sets both the callback and the banner.
void UIPreviewBanner::Open(int chestsToOpen) {
    openChests(chestsToOpen);
    ShowBestRewards();  // the hero is replaced in the list when the player has enough copies
}

COMPONENT(UIPreviewBanner, UIBackableView);
