// Components of event screens that show the week's featured hero, the price of this hero, and the current daily boss.
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"
#include "save/RemoteConfig.h"
#include "save/events/NewHero.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// Base class for components that set the figure of the Puppet component on the same object. Checks every second whether
// the figure has changed, because it depends on the date.
class CalendarFigure : public Component {
protected:
    virtual std::string GetFigureName() const = 0;

private:
    void OnEnable() override { RunWhileActive(UpdateFigure(), Segment::Real); }
    Routine UpdateFigure() {
        while (true) {
            GetComponent<Puppet>()->puppet = Figure::Find(GetFigureName());
            co_await Seconds(1);
        }
    }
};

class BannerHeroFigure : public CalendarFigure {
    std::string GetFigureName() const override { return "Attacker/" + std::to_string(int(Utils::GetBannerHeroWeek())); }
};
COMPONENT(BannerHeroFigure);

// Shows how many medals the week's featured hero costs in the event's shop. If the player already owns the hero or the
// hero is sold out, describes the shop's other goods instead.
class BannerHeroPrice : public EventPart<> {
    void Redraw() override {
        const CurrencyShop& shop = *GetSpec().Shop;
        const ShopItemEntity* heroItem = FindAvailableHero(shop);
        Text& text = *GetComponent<Text>();
        if (heroItem) text.SetTerm("NewHero/Description", {GetHeroName(*heroItem), heroItem->Price});
        else text.SetTerm("NewHero/Description/Sold");
    }
    // Returns the hero that the shop sells, or nullptr if the player cannot buy a hero.
    static const ShopItemEntity* FindAvailableHero(const CurrencyShop& shop) {
        for (const ShopItemEntity& item : shop.Rows)
            if (item.Reward.Type == LootType::Hero && shop.IsAvailable(item)) return &item;
        return nullptr;
    }
    static std::string GetHeroName(const ShopItemEntity& heroItem) {
        return Tr("Hero_Name/" + std::to_string(heroItem.Reward.GetIdOrAmount()));
    }
};
COMPONENT(BannerHeroPrice);

class DailyBossFigure : public CalendarFigure {
    std::string GetFigureName() const override { return "Enemy/" + std::to_string(Save::RemoteConfig.DailyBoss()); }
};
COMPONENT(DailyBossFigure);
}  // namespace
