// The shop's banner, with the featured hero, the guaranteed rewards and the buttons for draws.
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

class UIChestBannerS : public Component {
public:
    Object* content = nullptr;  // hidden if the featured hero has no banner
    Image* previewItemImage = nullptr;
    Text *nameOfferTMP = nullptr, *descOfferTMP = nullptr, *timerOfferTMP = nullptr;
    Text* hintOfferTMP = nullptr;   // number of draws until a guaranteed epic piece
    Text* hint2OfferTMP = nullptr;  // number of draws until the guaranteed hero
    Text* txtStock = nullptr;       // number of heroes that can still be drawn in this round
    BannerPrices* prices = nullptr;
    FIELDS(content, previewItemImage, nameOfferTMP, descOfferTMP, timerOfferTMP, hintOfferTMP, hint2OfferTMP, txtStock,
           prices)
    ACTIONS(Open, PreviewOpenOnClicked, OnClickInfo)

    void OnClickInfo() { GetPanel<UIGachaRate>().ShowDropRates(ChestType::BannerS); }

    void Open(int drawCount) {
        UIChest& chestPanel = GetPanel<UIChest>();
        if (!banner || chestPanel.IsActive()) return;
        const bool isPaid = Pay(BannerDraw::GetPrice(*banner, drawCount));
        if (!isPaid) return;
        const std::vector<LootData> rewards = BannerDraw::DrawAndGrantRewards(*banner, drawCount);
        chestPanel.OpenChests(ChestType::BannerS, rewards);
        UpdateTextCountOpenBox();
    }

    // Opens a preview that plays a video. There are videos only of two heroes.
    void PreviewOpenOnClicked() {
        if (!banner) return;
        const HeroType heroInVideo = Save::Christmas.ChristmasEnable ? HeroType::SantaClaus : HeroType::Ironman;
        GetPanel<UIPreviewBanner>().Show(*banner, heroInVideo, [this](int drawCount) { Open(drawCount); });
    }

private:
    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }

    SBannerSave& GetCounters() const { return Save::SBanner.GetSBanner(banner->Id); }

    Routine UpdateEverySecond() {
        while (true) {
            UpdateBanner();  // the featured hero may have changed
            if (banner) SetText();
            co_await Seconds(1);
        }
    }

    void UpdateBanner() {
        const SBannerEntity* previousBanner = banner;
        banner = Base::SBanner.Find(Save::RemoteConfig.HeroBannerS());
        const bool hasBannerChanged = previousBanner && banner != previousBanner;
        if (hasBannerChanged) GetPanel<UIPreviewBanner>().Hide();  // the preview shows the previous hero
        content->SetActive(banner);
    }

    // Shows everything about the banner.
    void SetText() {
        const DateTime bannerEnd = GetCounters().LastOpenTime;
        const std::string heroId = std::to_string(banner->Id);
        previewItemImage->SetPicture("SBanner/" + heroId);
        prices->ShowPrices(*banner);
        nameOfferTMP->SetTerm("Hero_Name/" + heroId);
        descOfferTMP->SetText(GetBannerDescription(banner->Id));
        timerOfferTMP->SetText(Tr("Ends in") + " " + MathExtension::Show(bannerEnd - UnbiasedTime::UtcNow()));
        UpdateTextCountOpenBox();
    }

    // Shows the numbers that each draw changes.
    void UpdateTextCountOpenBox() {
        ShowDrawsUntilGuaranteedEpic();
        ShowDrawsUntilGuaranteedHero();
        txtStock->SetText(Tr("SBanner/Stock", BannerDraw::GetRandomHeroesLeftInRound(GetCounters())));
    }

    void ShowDrawsUntilGuaranteedEpic() {
        const int remainingDraws = BannerDraw::GetDrawsUntilGuaranteedEpic(*banner, GetCounters());
        const int drawsBeforeGuaranteedHero = banner->MaxSpecialSuper - 1;
        const bool isHeroGuaranteedNext = GetCounters().Count == drawsBeforeGuaranteedHero;
        hintOfferTMP->Owner().SetActive(!isHeroGuaranteedNext);
        hintOfferTMP->SetText(Tr("SBanner/Hint Count", GetColoredRarityName(RarityEquipment::Epic), remainingDraws));
    }

    void ShowDrawsUntilGuaranteedHero() {
        const int remainingDraws = BannerDraw::GetDrawsUntilGuaranteedHero(*banner, GetCounters());
        hint2OfferTMP->SetText(Tr("SBanner/Hint Count Hero", GetHeroRewardName(banner->Id), remainingDraws));
    }

    const SBannerEntity* banner = nullptr;  // the current banner; nullptr if the featured hero has none
};
COMPONENT(UIChestBannerS);
}  // namespace
