// The shop's banner, with the featured hero and the buttons for draws. A draw gives a piece of gear or, rarely, a hero.
// The player sees three numbers, which each draw changes:
// - the draws until an epic piece is guaranteed
// - the draws until the featured hero is guaranteed
// - the heroes that can still be drawn by chance, before the current round of draws ends
//
// The "S" in names and texts stands for special: only this banner contains some heroes and the special gear "Epic S".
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
    const TimeSpan timeLeft = GetCounters().ShownUntil() - UnbiasedTime::UtcNow();
    const std::string heroId = std::to_string(banner->Id);
    HeroPicture().SetPicture("SBanner/" + heroId);
    prices->ShowPrices(*banner);
    HeroName().SetTerm("Hero_Name/" + heroId);
    Description().SetText(GetBannerDescription(banner->Id));
    TimeLeft().SetText(Tr("Ends in") + " " + MathExtension::Show(timeLeft));
    ShowDrawCounters();
}

void UIChestBannerS::ShowDrawCounters() {
    const SBannerSave& counters = GetCounters();
    const std::string epicName = GetColoredRarityName(RarityEquipment::Epic), heroName = GetHeroRewardName(banner->Id);
    const int drawsUntilEpic = BannerDraw::GetDrawsUntilGuaranteedEpic(*banner, counters);
    const int drawsUntilHero = BannerDraw::GetDrawsUntilGuaranteedHero(*banner, counters);
    EpicHint().SetText(Tr("SBanner/Hint Count", epicName, drawsUntilEpic));
    HeroHint().SetText(Tr("SBanner/Hint Count Hero", heroName, drawsUntilHero));
    HeroesLeftInRound().SetText(Tr("SBanner/Stock", BannerDraw::GetRandomHeroesLeftInRound(counters)));
    const bool isHeroNext = drawsUntilHero == 1;  // instead of an epic piece
    EpicHint().Owner().SetActive(!isHeroNext);
}

void UIChestBannerS::BuyDraws(int drawCount) {
    UIChest& chestPanel = GetPanel<UIChest>();
    if (!banner || chestPanel.IsActive()) return;
    const bool isPaid = Pay(BannerDraw::GetPrice(*banner, drawCount));
    if (!isPaid) return;
    const std::vector<LootData> rewards = BannerDraw::DrawAndGrantRewards(*banner, drawCount);
    chestPanel.OpenChests(ChestType::BannerS, rewards);
    ShowDrawCounters();
}

void UIChestBannerS::OpenPreview() {
    if (!banner) return;
    // The video does not have to show the featured hero. There are videos only of these two heroes.
    const HeroType heroInVideo = Save::Christmas.ChristmasEnable ? HeroType::SantaClaus : HeroType::Ironman;
    GetPanel<UIPreviewBanner>().Show(*banner, heroInVideo, [this](int drawCount) { BuyDraws(drawCount); });
}

void UIChestBannerS::OnClickInfo() { GetPanel<UIGachaRate>().ShowDropRates(ChestType::BannerS); }
