// A chest that can contain heroes. The player buys one or ten openings for diamonds. The openings of a round, which
// takes several days, count towards a guaranteed hero. If the player already has enough copies of all heroes, the chest
// contains keys for the shop's banner instead.
#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/RarityName.h"
#include "save/RemoteConfig.h"
#include "save/player/HeroChest.h"
#include "ui/shop/chests/UIChest.h"

namespace {
constexpr int PackSize = 10;  // chests that the player can buy together, at a lower price

CurrencyData GetPrice(int chestCount) {
    const HeroChestEntity& prices = Base::HeroChest[0];
    const int diamonds = chestCount == PackSize ? prices.Cost10Time : prices.Cost1Time * chestCount;
    return {CurrencyType::Diamond, uint64_t(diamonds)};
}

class UIHeroChestItem : public Component {
public:
    Puppet* graphicAnim = nullptr;                           // hero that the chest can contain
    Text *descTMP = nullptr, *timerOfferTMP = nullptr;       // description and remaining time of the round
    Text* hintOfferTMP = nullptr;                            // openings until a guaranteed epic piece
    Text* hint2OfferTMP = nullptr;                           // openings until a guaranteed hero
    Text *openGem1XTMP = nullptr, *openGem10XTMP = nullptr;  // prices of one and ten chests
    FIELDS(graphicAnim, descTMP, hintOfferTMP, hint2OfferTMP, timerOfferTMP, openGem1XTMP, openGem10XTMP)
    ACTIONS(Open)

    void Open(int chestCount) {
        UIChest& chestPanel = GetPanel<UIChest>();
        if (chestPanel.IsActive()) return;
        const bool isPaid = Pay(GetPrice(chestCount));
        if (!isPaid) return;
        constexpr ChestType appearance = ChestType::BannerS;  // looks like the chests of the banner
        chestPanel.OpenChests(appearance, Save::HeroChest.Open(chestCount));
        ShowChest();
    }

private:
    Text& EpicHint() const { return *hintOfferTMP; }
    Text& HeroHint() const { return *hint2OfferTMP; }

    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }

    Routine UpdateEverySecond() {
        while (true) {
            Save::HeroChest.StartNewRoundIfEnded();
            roundEnd = Save::HeroChest.RoundEnd();
            ShowChest();
            co_await Seconds(1);
        }
    }

    void ShowChest() {
        timerOfferTMP->SetText(Tr("HeroChest/Round", MathExtension::Show(roundEnd - UnbiasedTime::UtcNow())));
        const std::vector<int> obtainableHeroes = Save::HeroChest.GetObtainableHeroes();
        if (obtainableHeroes.empty()) ShowKeysAsContent();
        else ShowHeroAsContent(obtainableHeroes.front());
        openGem1XTMP->SetText(std::to_string(GetPrice(1).Value));
        openGem10XTMP->SetText(std::to_string(GetPrice(PackSize).Value));
    }

    void ShowHeroAsContent(int heroId) {
        graphicAnim->Owner().SetActive(true);
        ShowFigure(heroId);
        ShowTexts("HeroChest/Hero/", heroId);
    }

    void ShowKeysAsContent() {
        const int bannerHero = Save::RemoteConfig.HeroBannerS();  // whom the player can get for the keys
        graphicAnim->Owner().SetActive(false);
        ShowTexts("HeroChest/Key/", bannerHero);
    }

    // Restarts the animation only if the hero has changed.
    void ShowFigure(int heroId) {
        const Figure* figure = Figure::Find("Hero/" + std::to_string(heroId));
        if (graphicAnim->puppet == figure) return;
        graphicAnim->puppet = figure;
        graphicAnim->PlayLooping("Idle");
    }

    // Shows the description, and how many openings are left until the guaranteed rewards.
    void ShowTexts(const std::string& textKeyPrefix, int heroId) {
        using enum RarityEquipment;
        const std::string heroName = Tr("Hero_Name/" + std::to_string(heroId));
        descTMP->SetText(Tr(textKeyPrefix + "Desc", GetColoredRarityName(Uncommon), GetColoredRarityName(Rare),
                            GetColoredRarityName(Epic), heroName));
        const int openingsUntilEpic = Save::HeroChest.GetOpeningsUntilGuaranteedEpic();
        const int openingsUntilHero = Save::HeroChest.GetOpeningsUntilGuaranteedHero();
        EpicHint().Owner().SetActive(openingsUntilEpic < openingsUntilHero);
        EpicHint().SetText(Tr(textKeyPrefix + "Hint Epic", GetColoredRarityName(Epic), openingsUntilEpic));
        HeroHint().SetText(Tr(textKeyPrefix + "Hint", openingsUntilHero));
    }

    DateTime roundEnd;
};
COMPONENT(UIHeroChestItem);
}  // namespace
