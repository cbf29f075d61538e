#include "ui/shop/banner/UIPreviewBanner.h"

#include "content/Constant.h"
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "panels/rewards/HeroRewardName.h"
#include "panels/rewards/UIRewardItem.h"

namespace {
std::vector<LootData> GetBestRewards(const SBannerEntity& banner) {
    std::vector<LootData> best = {Utils::ConvertDuplicateReward(LootData(LootType::Hero, banner.Id))};
    for (int piece : Constant::ConfigItemsHero)
        best.push_back(EquipmentDataSuper{{piece, RarityEquipment::Epic}, 0, true});
    return best;
}
}  // namespace

void UIPreviewBanner::Show(const SBannerEntity& banner, HeroType heroType, std::function<void(int)> onDraw) {
    if (IsActive()) return;
    openCb = std::move(onDraw);
    shownBanner = &banner;
    ShowBestRewards();
    headerPreviewHeroImage->SetPicture("SBanner/" + std::to_string(banner.Id));
    prices->ShowPrices(banner);
    Show();
    player->PlayLooping(Format("SBanner_{0}", int(heroType)));
}

void UIPreviewBanner::Hide() {
    player->Stop();
    UIBackableView::Hide();
}

void UIPreviewBanner::ShowBestRewards() {
    UIRewardItem::ReplaceIcons(GetBestRewards(*shownBanner), *lootContent);
    hintTMP->SetText(Tr("SBanner/DescPreview", GetHeroRewardName(shownBanner->Id)));
}

void UIPreviewBanner::Open(int drawCount) {
    openCb(drawCount);
    ShowBestRewards();  // the hero is replaced in the list when the player has enough copies
}

COMPONENT(UIPreviewBanner, UIBackableView)
