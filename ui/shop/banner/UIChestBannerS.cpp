// The shop's banner, with the featured hero, the guaranteed rewards and the buttons for draws. A draw gives a piece of
// gear or, rarely, a hero. After a number of draws, an epic piece or the featured hero is guaranteed.
#include "ui/shop/banner/UIChestBannerS.h"

#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/HeroRewardName.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/RarityName.h"
#include "save/RemoteConfig.h"
#include "save/events/Christmas.h"
#include "save/player/BannerDraw.h"
#include "ui/shop/banner/UIPreviewBanner.h"
#include "ui/shop/chests/UIChest.h"
#include "ui/shop/chests/UIGachaRate.h"

COMPONENT(UIChestBannerS);

namespace {
// Returns the names of the rarities that a draw can give, followed by the banner's special rewards.
std::string GetBannerDescription(int heroId) {
    using enum RarityEquipment;
    const std::string specialEpicName =
        TextMeshUtility::ChangeColor(Tr("Epic") + " S", Constant::RarityToHexColor.at(Epic));
    const std::string usualRewards =
        Tr("SBanner/Desc1", GetColoredRarityName(Uncommon), GetColoredRarityName(Rare), GetColoredRarityName(Epic));
    const std::string specialRewards = Tr("SBanner/Desc2", specialEpicName, GetHeroRewardName(heroId));
    return usualRewards + "\n" + specialRewards;
}
}  // namespace

Routine UIChestBannerS::UpdateEverySecond() {
    while (true) {
        UpdateBanner();
        if (banner) ShowBanner();
        co_await Seconds(1);
    }
}

void UIChestBannerS::UpdateBanner() {
    const SBannerEntity* previousBanner = banner;
    banner = Base::SBanner.Find(Save::RemoteConfig.HeroBannerS());
    const bool hasBannerChanged = previousBanner && banner != previousBanner;
    if (hasBannerChanged) GetPanel<UIPreviewBanner>().Hide();  // the preview shows the previous hero
    content->SetActive(banner);
}

void UIChestBannerS::ShowBanner() {
    const DateTime bannerEnd = GetCounters().LastOpenTime;  // despite its name
    const std::string heroId = std::to_string(banner->Id);
    previewItemImage->SetPicture("SBanner/" + heroId);
    prices->ShowPrices(*banner);
    nameOfferTMP->SetTerm("Hero_Name/" + heroId);
    descOfferTMP->SetText(GetBannerDescription(banner->Id));
    timerOfferTMP->SetText(Tr("Ends in") + " " + MathExtension::Show(bannerEnd - UnbiasedTime::UtcNow()));
    ShowDrawCounters();
}

void UIChestBannerS::ShowDrawCounters() {
    ShowGuaranteedEpic();
    const int drawsUntilHero = BannerDraw::GetDrawsUntilGuaranteedHero(*banner, GetCounters());
    hint2OfferTMP->SetText(Tr("SBanner/Hint Count Hero", GetHeroRewardName(banner->Id), drawsUntilHero));
    txtStock->SetText(Tr("SBanner/Stock", BannerDraw::GetRandomHeroesLeftInRound(GetCounters())));
}

void UIChestBannerS::ShowGuaranteedEpic() {
    const int drawsUntilEpic = BannerDraw::GetDrawsUntilGuaranteedEpic(*banner, GetCounters());
    const int drawsBeforeGuaranteedHero = banner->MaxSpecialSuper - 1;
    const bool isHeroGuaranteedNext = GetCounters().Count == drawsBeforeGuaranteedHero;
    hintOfferTMP->Owner().SetActive(!isHeroGuaranteedNext);
    hintOfferTMP->SetText(Tr("SBanner/Hint Count", GetColoredRarityName(RarityEquipment::Epic), drawsUntilEpic));
}

void UIChestBannerS::Open(int drawCount) {
    UIChest& chestPanel = GetPanel<UIChest>();
    if (!banner || chestPanel.IsActive()) return;
    const bool isPaid = Pay(BannerDraw::GetPrice(*banner, drawCount));
    if (!isPaid) return;
    const std::vector<LootData> rewards = BannerDraw::DrawAndGrantRewards(*banner, drawCount);
    chestPanel.OpenChests(ChestType::BannerS, rewards);
    ShowDrawCounters();
}

void UIChestBannerS::PreviewOpenOnClicked() {
    if (!banner) return;
    // There are videos only of these two heroes.
    const HeroType heroInVideo = Save::Christmas.ChristmasEnable ? HeroType::SantaClaus : HeroType::Ironman;
    GetPanel<UIPreviewBanner>().Show(*banner, heroInVideo, [this](int drawCount) { Open(drawCount); });
}

void UIChestBannerS::OnClickInfo() { GetPanel<UIGachaRate>().ShowDropRates(ChestType::BannerS); }
