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

    void Open(int times) {
        if (!entity || GetPanel<UIChest>().IsActive()) return;
        if (!Pay(BannerDraw::GetPrice(*entity, times))) return;
        GetPanel<UIChest>().OpenChests(ChestType::BannerS, BannerDraw::DrawAndGrantRewards(*entity, times));
        UpdateTextCountOpenBox();
    }

    void PreviewOpenOnClicked() {
        HeroType clipHero = Save::Christmas.ChristmasEnable ? HeroType::SantaClaus : HeroType::Ironman;
        GetPanel<UIPreviewBanner>().Show(*entity, clipHero, [this](int times) { Open(times); });
    }

    void OnClickInfo() { GetPanel<UIGachaRate>().ShowDropRates(ChestType::BannerS); }

private:
    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }

    SBannerSave& GetCounters() const { return Save::SBanner.GetSBanner(entity->Id); }

    Routine UpdateEverySecond() {
        while (true) {
            LoadBanner();  // the featured hero may have changed
            if (entity) SetText();
            co_await Seconds(1);
        }
    }

    void LoadBanner() {
        const SBannerEntity* previousBanner = entity;
        entity = Base::SBanner.Find(Save::RemoteConfig.HeroBannerS());
        bool hasBannerChanged = previousBanner && entity != previousBanner;
        if (hasBannerChanged) GetPanel<UIPreviewBanner>().Hide();  // the preview shows the previous hero
        content->SetActive(entity);
        if (!entity) return;
        previewItemImage->SetPicture("SBanner/" + std::to_string(entity->Id));
        prices->ShowPrices(*entity);
    }

    void SetText() {
        using enum RarityEquipment;
        std::string epicName = TextMeshUtility::ChangeColor(Tr("Epic") + " S", Constant::RarityToHexColor.at(Epic));
        nameOfferTMP->SetTerm("Hero_Name/" + std::to_string(entity->Id));
        descOfferTMP->SetText(Tr("SBanner/Desc1", GetColoredRarityName(Uncommon), GetColoredRarityName(Rare),
                                 GetColoredRarityName(Epic)) +
                              "\n" + Tr("SBanner/Desc2", epicName, GetHeroRewardName(entity->Id)));
        timerOfferTMP->SetText(Tr("Ends in") + " " +
                               MathExtension::Show(GetCounters().LastOpenTime - UnbiasedTime::UtcNow()));
        UpdateTextCountOpenBox();
    }

    void UpdateTextCountOpenBox() {
        const SBannerSave& save = GetCounters();
        int untilEpic = BannerDraw::GetDrawsUntilGuaranteedEpic(*entity, save);
        int untilHero = BannerDraw::GetDrawsUntilGuaranteedHero(*entity, save);
        hintOfferTMP->Owner().SetActive(save.Count != entity->MaxSpecialSuper - 1);
        hintOfferTMP->SetText(Tr("SBanner/Hint Count", GetColoredRarityName(RarityEquipment::Epic), untilEpic));
        hint2OfferTMP->SetText(Tr("SBanner/Hint Count Hero", GetHeroRewardName(entity->Id), untilHero));
        txtStock->SetText(Tr("SBanner/Stock", BannerDraw::GetRemainingRandomHeroCount(save)));
    }

    const SBannerEntity* entity = nullptr;
};
COMPONENT(UIChestBannerS)
}  // namespace
