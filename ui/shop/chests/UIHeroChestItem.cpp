// A chest that can contain heroes. The player buys one or ten openings for diamonds.
#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/RarityName.h"
#include "save/RemoteConfig.h"
#include "save/player/HeroChest.h"
#include "ui/shop/chests/UIChest.h"

namespace {
// Returns the price of one or ten chests.
CurrencyData GetPrice(int chestCount) {
    const HeroChestEntity& prices = Base::HeroChest[0];
    const int diamonds = chestCount == 1 ? prices.Cost1Time : prices.Cost10Time;
    return {CurrencyType::Diamond, uint64_t(diamonds)};
}

class UIHeroChestItem : public Component {
public:
    Puppet* graphicAnim = nullptr;                           // hero that the chest can contain
    Text *descTMP = nullptr, *timerOfferTMP = nullptr;       // description and remaining time of the round
    Text *hintOfferTMP = nullptr, *hint2OfferTMP = nullptr;  // openings until a guaranteed epic piece, and hero
    Text *openGem1XTMP = nullptr, *openGem10XTMP = nullptr;  // prices of one and ten chests
    FIELDS(graphicAnim, descTMP, hintOfferTMP, hint2OfferTMP, timerOfferTMP, openGem1XTMP, openGem10XTMP)
    ACTIONS(Open)

    void Open(int chestCount) {
        UIChest& chestPanel = GetPanel<UIChest>();
        const bool isPaid = !chestPanel.IsActive() && Pay(GetPrice(chestCount));
        if (!isPaid) return;
        chestPanel.OpenChests(ChestType::BannerS, Save::HeroChest.Open(chestCount));
        ShowChest();
    }

private:
    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }

    Routine UpdateEverySecond() {
        while (true) {
            ShowChest();
            co_await Seconds(1);
        }
    }

    void ShowChest() {
        // Starts a new round if necessary, so it must be first: each round counts the openings until a guaranteed hero
        // anew.
        const DateTime roundEnd = Save::HeroChest.UpdateRoundEndTime();
        timerOfferTMP->SetText(Tr("HeroChest/Round", MathExtension::Show(roundEnd - UnbiasedTime::UtcNow())));
        const std::vector<int> obtainableHeroes = Save::HeroChest.GetObtainableHeroes();
        if (obtainableHeroes.empty()) ShowChestWithKeys();
        else ShowChestWithHero(obtainableHeroes.front());
        openGem1XTMP->SetText(std::to_string(GetPrice(1).Value));
        openGem10XTMP->SetText(std::to_string(GetPrice(10).Value));
    }

    void ShowChestWithHero(int heroId) {
        const std::string textKeyPrefix = "HeroChest/Hero/";
        ShowFigure(heroId);
        graphicAnim->Owner().SetActive(true);
        ShowDescription(textKeyPrefix, heroId);
        ShowOpeningsUntilGuaranteedRewards(textKeyPrefix);
    }

    // If the player already has enough copies of all heroes, the chest contains keys instead of heroes.
    void ShowChestWithKeys() {
        const std::string textKeyPrefix = "HeroChest/Key/";
        const int bannerHero = Save::RemoteConfig.HeroBannerS();
        graphicAnim->Owner().SetActive(false);
        ShowDescription(textKeyPrefix, bannerHero);
        ShowOpeningsUntilGuaranteedRewards(textKeyPrefix);
    }

    // Restarts the animation only if the hero has changed.
    void ShowFigure(int heroId) {
        const Figure* figure = Figure::Find("Hero/" + std::to_string(heroId));
        if (graphicAnim->puppet == figure) return;
        graphicAnim->puppet = figure;
        graphicAnim->PlayLooping("Idle");
    }

    void ShowDescription(const std::string& textKeyPrefix, int heroId) {
        using enum RarityEquipment;
        const std::string heroName = Tr("Hero_Name/" + std::to_string(heroId));
        descTMP->SetText(Tr(textKeyPrefix + "Desc", GetColoredRarityName(Uncommon), GetColoredRarityName(Rare),
                            GetColoredRarityName(Epic), heroName));
    }

    void ShowOpeningsUntilGuaranteedRewards(const std::string& textKeyPrefix) {
        const int openingsUntilEpic = Save::HeroChest.GetOpeningsUntilGuaranteedEpic();
        const int openingsUntilHero = Save::HeroChest.GetOpeningsUntilGuaranteedHero();
        const std::string epicName = GetColoredRarityName(RarityEquipment::Epic);
        hintOfferTMP->Owner().SetActive(openingsUntilEpic < openingsUntilHero);
        hintOfferTMP->SetText(Tr(textKeyPrefix + "Hint Epic", epicName, openingsUntilEpic));
        hint2OfferTMP->SetText(Tr(textKeyPrefix + "Hint", openingsUntilHero));
    }
};
COMPONENT(UIHeroChestItem);
}  // namespace
