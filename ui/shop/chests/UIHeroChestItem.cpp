// The chest that may hold heroes: one opening or ten at once, for diamonds.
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
    Puppet* graphicAnim = nullptr;  // whom it promises
    Text *descTMP = nullptr, *hintOfferTMP = nullptr, *hint2OfferTMP = nullptr, *timerOfferTMP = nullptr;
    Text *openGem1XTMP = nullptr, *openGem10XTMP = nullptr;
    FIELDS(graphicAnim, descTMP, hintOfferTMP, hint2OfferTMP, timerOfferTMP, openGem1XTMP, openGem10XTMP)
    ACTIONS(Open)

    void Open(int times) {
        if (GetPanel<UIChest>().IsActive()) return;
        int price = times == 1 ? Base::HeroChest[0].Cost1Time : Base::HeroChest[0].Cost10Time;
        if (!Pay({CurrencyType::Diamond, uint64_t(price)})) return;
        GetPanel<UIChest>().ShowBatch(ChestType::BannerS, Save::HeroChest.Open(times));
        SetText();
    }

private:
    void OnEnable() override { RunWhileActive(Tick(), Segment::Real); }

    Routine Tick() {
        for (;; co_await Seconds(1)) SetText();
    }

    // The banner may change while somebody looks.
    void ShowFigure(int hero) {
        auto* figure = Figure::Find("Hero/" + std::to_string(hero));
        if (std::exchange(graphicAnim->puppet, figure) != figure) graphicAnim->Play("Idle", true);
    }

    void SetText() {
        using enum RarityEquipment;
        std::vector<int> heroes = Save::HeroChest.GetObtainableHeroes();
        int promised = heroes.empty() ? Save::RemoteConfig.HeroBannerS() : heroes.front();
        std::string brings = heroes.empty() ? "HeroChest/Key/" : "HeroChest/Hero/";
        ShowFigure(promised);
        graphicAnim->Owner().SetActive(!heroes.empty());
        TimeSpan left = Save::HeroChest.CheckReset() - UnbiasedTime::UtcNow();
        timerOfferTMP->SetText(Tr("HeroChest/Round", MathExtension::Show(left)));
        descTMP->SetText(Tr(brings + "Desc", GetColoredRarityName(Uncommon), GetColoredRarityName(Rare),
                            GetColoredRarityName(Epic), Tr("Hero_Name/" + std::to_string(promised))));
        openGem1XTMP->SetText(std::to_string(Base::HeroChest[0].Cost1Time));
        openGem10XTMP->SetText(std::to_string(Base::HeroChest[0].Cost10Time));

        int untilEpic = Save::HeroChest.GetOpeningsUntilEpic(), untilHero = Save::HeroChest.GetOpeningsUntilHero();
        hintOfferTMP->Owner().SetActive(untilEpic < untilHero);
        hintOfferTMP->SetText(Tr(brings + "Hint Epic", GetColoredRarityName(Epic), untilEpic));
        hint2OfferTMP->SetText(Tr(brings + "Hint", untilHero));
    }
};
COMPONENT(UIHeroChestItem)
}  // namespace
