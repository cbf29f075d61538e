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
    // Number of draws until a guaranteed epic piece, and until the guaranteed hero.
    Text *hintOfferTMP = nullptr, *hint2OfferTMP = nullptr;
    Text* txtStock = nullptr;
    BannerPrices* prices = nullptr;
    FIELDS(content, previewItemImage, nameOfferTMP, descOfferTMP, timerOfferTMP, hintOfferTMP, hint2OfferTMP, txtStock,
           prices)
    ACTIONS(Open, PreviewOpenOnClicked, OnClickInfo)

    void OnClickInfo() { GetPanel<UIGachaRate>().ShowDropRates(ChestType::BannerS); }

    void Open(int drawCount) {
        UIChest& chestPanel = GetPanel<UIChest>();
        if (!entity || chestPanel.IsActive()) return;
        const bool isPaid = Pay(BannerDraw::GetPrice(*entity, drawCount));
        if (!isPaid) return;
        const std::vector<LootData> rewards = BannerDraw::DrawAndGrantRewards(*entity, drawCount);
        chestPanel.OpenChests(ChestType::BannerS, rewards);
        UpdateTextCountOpenBox();
    }

    void PreviewOpenOnClicked() {
        // The preview plays a video. There are videos only of these two heroes.
        const HeroType heroInVideo = Save::Christmas.ChristmasEnable ? HeroType::SantaClaus : HeroType::Ironman;
        GetPanel<UIPreviewBanner>().Show(*entity, heroInVideo, [this](int drawCount) { Open(drawCount); });
    }

private:
    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }

    SBannerSave& GetCounters() const { return Save::SBanner.GetSBanner(entity->Id); }

    Routine UpdateEverySecond() {
        while (true) {
            UpdateBanner();  // the featured hero may have changed
            if (entity) SetText();
            co_await Seconds(1);
        }
    }

    void UpdateBanner() {
        const SBannerEntity* previousBanner = entity;
        entity = Base::SBanner.Find(Save::RemoteConfig.HeroBannerS());
        const bool hasBannerChanged = previousBanner && entity != previousBanner;
        if (hasBannerChanged) GetPanel<UIPreviewBanner>().Hide();  // the preview shows the previous hero
        content->SetActive(entity);
    }

    void SetText() {
        const TimeSpan timeLeft = GetCounters().EndTime - UnbiasedTime::UtcNow();
        previewItemImage->SetPicture("SBanner/" + std::to_string(entity->Id));
        prices->ShowPrices(*entity);
        nameOfferTMP->SetTerm("Hero_Name/" + std::to_string(entity->Id));
        descOfferTMP->SetText(GetBannerDescription(entity->Id));
        timerOfferTMP->SetText(Tr("Ends in") + " " + MathExtension::Show(timeLeft));
        UpdateTextCountOpenBox();
    }

    void UpdateTextCountOpenBox() {
        ShowDrawsUntilGuaranteedEpic();
        ShowDrawsUntilGuaranteedHero();
        txtStock->SetText(Tr("SBanner/Stock", BannerDraw::GetRandomHeroesLeftInRound(GetCounters())));
    }

    void ShowDrawsUntilGuaranteedEpic() {
        const int remainingDraws = BannerDraw::GetDrawsUntilGuaranteedEpic(*entity, GetCounters());
        const int drawsBeforeGuaranteedHero = entity->MaxSpecialSuper - 1;
        const bool isHeroGuaranteedNext = GetCounters().DrawsSinceEpic == drawsBeforeGuaranteedHero;
        hintOfferTMP->Owner().SetActive(!isHeroGuaranteedNext);
        hintOfferTMP->SetText(Tr("SBanner/Hint Count", GetColoredRarityName(RarityEquipment::Epic), remainingDraws));
    }

    void ShowDrawsUntilGuaranteedHero() {
        const int remainingDraws = BannerDraw::GetDrawsUntilGuaranteedHero(*entity, GetCounters());
        hint2OfferTMP->SetText(Tr("SBanner/Hint Count Hero", GetHeroRewardName(entity->Id), remainingDraws));
    }

    const SBannerEntity* entity = nullptr;
};
COMPONENT(UIChestBannerS);
}  // namespace
