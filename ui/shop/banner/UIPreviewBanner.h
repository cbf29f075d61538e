#pragma once
#include "content/battle/Hero.h"
#include "panels/UIView.h"
#include "panels/video/PlayVideo.h"
#include "ui/shop/banner/BannerPrices.h"

// Shows a preview clip and the best rewards of the banner. Stays open while the player opens chests that were bought
// here.
class UIPreviewBanner : public UIBackableView {
public:
    PlayVideo* player = nullptr;
    Text* hintTMP = nullptr;
    Image* headerPreviewHeroImage = nullptr;
    Object* lootContent = nullptr;
    BannerPrices* prices = nullptr;
    FIELDS_AFTER(UIBackableView, player, hintTMP, headerPreviewHeroImage, lootContent, prices)
    ACTIONS(Open)

    using UIBackableView::Show;
    // Opens the panel and plays the preview video of a hero. When the player wants to open one or ten chests, calls
    // `onOpenChests` with the number of chests.
    void Show(const SBannerEntity& banner, HeroType heroInVideo, std::function<void(int chestCount)> onOpenChests);
    void Hide() override;
    void Open(int chestsToOpen);

private:
    void ShowBanner(const SBannerEntity& banner);
    void ShowBestRewards();

    std::function<void(int)> openChests;
    const SBannerEntity* shownBanner = nullptr;
};
