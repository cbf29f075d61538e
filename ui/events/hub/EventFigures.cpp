// What changes with the calendar on the screens of events.
#include "engine/device/Language.h"
#include "engine/screen/Text.h"
#include "engine/view/Puppet.h"
#include "save/RemoteConfig.h"
#include "save/events/NewHero.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// A puppet that is whoever is due just now.
class CalendarFigure : public Component {
protected:
    virtual std::string Due() const = 0;

private:
    void OnEnable() override { RunWhileActive(Follow(), Segment::Real); }
    Routine Follow() {
        for (;; co_await Seconds(1)) Get<Puppet>()->puppet = Figure::Find(Due());
    }
};

class BannerHeroFigure : public CalendarFigure {
    std::string Due() const override { return "Hero/" + std::to_string(int(Utils::GetBannerHeroWeek())); }
};
COMPONENT(BannerHeroFigure)

// What that hero costs in medals, as long as the event's shop sells him.
class BannerHeroPrice : public EventPart<> {
    void Redraw() override {
        auto isHero = [](const ShopItemEntity& item) { return item.Reward.Type == LootType::Hero; };
        const CurrencyShop& shop = *GetSpec().Shop;
        auto ware = std::ranges::find_if(shop.Rows, isHero);
        std::string name = Tr("Hero_Name/" + std::to_string(ware->Reward.Number()));
        if (shop.IsAvailable(*ware)) Get<Text>()->SetTerm("NewHero/Description", {name, ware->Price});
        else Get<Text>()->SetTerm("NewHero/Description/Sold");
    }
};
COMPONENT(BannerHeroPrice)

class DailyBossFigure : public CalendarFigure {
    std::string Due() const override { return "Enemy/" + std::to_string(Save::RemoteConfig.DailyBoss()); }
};
COMPONENT(DailyBossFigure)
}  // namespace
