// A chest that can contain heroes. The player buys one or ten openings for diamonds. The openings of a round, which
// takes several days, count towards a guaranteed hero. If the player already has enough copies of all heroes, the chest
// contains keys for the shop's banner instead.
#include "ui/shop/chests/UIHeroChestItem.h"

#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/RarityName.h"
#include "save/RemoteConfig.h"
#include "save/player/HeroChest.h"
#include "ui/shop/chests/UIChest.h"

COMPONENT(UIHeroChestItem);

namespace {
constexpr int PackSize = 10;  // chests that the player can buy together, at a lower price

CurrencyData GetPrice(int chestCount) {
    const HeroChestEntity& prices = Base::HeroChest[0];
    const int diamonds = chestCount == PackSize ? prices.Cost10Time : prices.Cost1Time * chestCount;
    return {CurrencyType::Diamond, uint64_t(diamonds)};
}
}  // namespace

void UIHeroChestItem::BuyChests(int chestCount) {
    UIChest& chestPanel = GetPanel<UIChest>();
    if (chestPanel.IsActive()) return;
    const bool isPaid = Pay(GetPrice(chestCount));
    if (!isPaid) return;
    constexpr ChestType appearance = ChestType::BannerS;  // looks like the chests of the banner
    chestPanel.OpenChests(appearance, Save::HeroChest.Open(chestCount));
    ShowChest();
}

Routine UIHeroChestItem::UpdateEverySecond() {
    while (true) {
        Save::HeroChest.StartNewRoundIfEnded();
        ShowChest();
        co_await Seconds(1);
    }
}

void UIHeroChestItem::ShowChest() {
    const TimeSpan timeLeft = Save::HeroChest.RoundEnd() - UnbiasedTime::UtcNow();
    const std::vector<int> obtainableHeroes = Save::HeroChest.GetObtainableHeroes();
    if (obtainableHeroes.empty()) ShowKeysAsContent();
    else ShowHeroAsContent(obtainableHeroes.front());
    TimeLeftInRound().SetText(Tr("HeroChest/Round", MathExtension::Show(timeLeft)));
    PriceOfOne().SetText(std::to_string(GetPrice(1).Value));
    PriceOfTen().SetText(std::to_string(GetPrice(PackSize).Value));
}

void UIHeroChestItem::ShowHeroAsContent(int heroId) {
    const Figure* figure = Figure::Find("Hero/" + std::to_string(heroId));
    const bool isNewFigure = figure != HeroFigure().puppet;
    HeroFigure().Owner().SetActive(true);
    HeroFigure().puppet = figure;
    if (isNewFigure) HeroFigure().PlayLooping("Idle");
    ShowTexts("HeroChest/Hero/", heroId);
}

void UIHeroChestItem::ShowKeysAsContent() {
    const int bannerHero = Save::RemoteConfig.HeroBannerS();  // whom the player can get for the keys
    HeroFigure().Owner().SetActive(false);
    ShowTexts("HeroChest/Key/", bannerHero);
}

// Shows the description, and how many openings are left until the guaranteed rewards.
void UIHeroChestItem::ShowTexts(const std::string& textKeyPrefix, int heroId) {
    using enum RarityEquipment;
    const std::string heroName = Tr("Hero_Name/" + std::to_string(heroId));
    const int openingsUntilEpic = Save::HeroChest.GetOpeningsUntilGuaranteedEpic();
    const int openingsUntilHero = Save::HeroChest.GetOpeningsUntilGuaranteedHero();
    Description().SetText(Tr(textKeyPrefix + "Desc", GetColoredRarityName(Uncommon), GetColoredRarityName(Rare),
                             GetColoredRarityName(Epic), heroName));
    EpicHint().SetText(Tr(textKeyPrefix + "Hint Epic", GetColoredRarityName(Epic), openingsUntilEpic));
    EpicHint().Owner().SetActive(openingsUntilEpic < openingsUntilHero);
    HeroHint().SetText(Tr(textKeyPrefix + "Hint", openingsUntilHero));
}
