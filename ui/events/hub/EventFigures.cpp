// Parts of event screens that change with the calendar.
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"
#include "save/RemoteConfig.h"
#include "save/events/NewHero.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// Base class for components that choose the figure of a Puppet on the same object, depending on the date.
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
    std::string GetFigureName() const override { return "Hero/" + std::to_string(int(Utils::GetBannerHeroWeek())); }
};
COMPONENT(BannerHeroFigure);

// Shows the price of the banner's hero in medals, or says that the player cannot buy the hero in the event's shop
// again.
class BannerHeroPrice : public EventPart<> {
    void Redraw() override {
        auto isHero = [](const ShopItemEntity& item) { return item.Reward.Type == LootType::Hero; };
        const CurrencyShop& shop = *GetSpec().Shop;
        auto heroItem = std::ranges::find_if(shop.Rows, isHero);
        std::string name = Tr("Hero_Name/" + std::to_string(heroItem->Reward.GetIdOrAmount()));
        if (shop.IsAvailable(*heroItem)) GetComponent<Text>()->SetTerm("NewHero/Description", {name, heroItem->Price});
        else GetComponent<Text>()->SetTerm("NewHero/Description/Sold");
    }
};
COMPONENT(BannerHeroPrice);

class DailyBossFigure : public CalendarFigure {
    std::string GetFigureName() const override { return "Enemy/" + std::to_string(Save::RemoteConfig.DailyBoss()); }
};
COMPONENT(DailyBossFigure);
}  // namespace
