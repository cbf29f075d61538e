// A chest that can contain heroes. The player buys one or ten openings for diamonds.
#include "framework/UnbiasedTime.h"
#include "panels/SceneRoot.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/RarityName.h"
#include "save/RemoteConfig.h"
#include "save/player/Chests.h"
#include "ui/shop/chests/UIChest.h"

namespace {
class UIHeroChestItem : public Component {
public:
    Puppet* graphicAnim = nullptr;  // hero that the chest can contain
    Text *descTMP = nullptr, *hintOfferTMP = nullptr, *hint2OfferTMP = nullptr, *timerOfferTMP = nullptr;
    Text *openGem1XTMP = nullptr, *openGem10XTMP = nullptr;
    FIELDS(graphicAnim, descTMP, hintOfferTMP, hint2OfferTMP, timerOfferTMP, openGem1XTMP, openGem10XTMP)
    ACTIONS(Open)

    void Open(int times) {
        if (GetPanel<UIChest>().IsActive()) return;
        int price = times == 1 ? Base::HeroChest[0].Cost1Time : Base::HeroChest[0].Cost10Time;
        if (!Pay({CurrencyType::Diamond, uint64_t(price)})) return;
        GetPanel<UIChest>().OpenChests(ChestType::BannerS, Save::HeroChest.Open(times));
        SetText();
    }

private:
    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }

    Routine UpdateEverySecond() {
        while (true) {
            SetText();
            co_await Seconds(1);
        }
    }

    // Restarts the animation only if the hero has changed.
    void ShowFigure(int hero) {
        auto* figure = Figure::Find("Hero/" + std::to_string(hero));
        if (graphicAnim->puppet == figure) return;
        graphicAnim->puppet = figure;
        graphicAnim->PlayLooping("Idle");
    }

    void SetText() {
        using enum RarityEquipment;
        std::vector<int> heroes = Save::HeroChest.GetObtainableHeroes();
        int featuredHero = heroes.empty() ? Save::RemoteConfig.HeroBannerS() : heroes.front();
        std::string termPrefix = heroes.empty() ? "HeroChest/Key/" : "HeroChest/Hero/";
        ShowFigure(featuredHero);
        graphicAnim->Owner().SetActive(!heroes.empty());
        TimeSpan timeLeft = Save::HeroChest.UpdateRoundEndTime() - UnbiasedTime::UtcNow();
        timerOfferTMP->SetText(Tr("HeroChest/Round", MathExtension::Show(timeLeft)));
        descTMP->SetText(Tr(termPrefix + "Desc", GetColoredRarityName(Uncommon), GetColoredRarityName(Rare),
                            GetColoredRarityName(Epic), Tr("Hero_Name/" + std::to_string(featuredHero))));
        openGem1XTMP->SetText(std::to_string(Base::HeroChest[0].Cost1Time));
        openGem10XTMP->SetText(std::to_string(Base::HeroChest[0].Cost10Time));

        int untilEpic = Save::HeroChest.GetOpeningsUntilGuaranteedEpic(),
            untilHero = Save::HeroChest.GetOpeningsUntilGuaranteedHero();
        hintOfferTMP->Owner().SetActive(untilEpic < untilHero);
        hintOfferTMP->SetText(Tr(termPrefix + "Hint Epic", GetColoredRarityName(Epic), untilEpic));
        hint2OfferTMP->SetText(Tr(termPrefix + "Hint", untilHero));
    }
};
COMPONENT(UIHeroChestItem)
}  // namespace
