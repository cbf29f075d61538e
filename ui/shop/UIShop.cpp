#include "ui/shop/UIShop.h"

#include "content/progression/Chest.h"
#include "panels/UINoti.h"
#include "save/player/User.h"

void UIShop::SetStatus(ShopStatus section) {
    using enum ShopStatus;
    const std::map<ShopStatus, Object*> targets = {
        {Offer, offers}, {BannerS, bannerS}, {Chest, chests}, {Gem, gems}, {Gold, gold}};
    if (targets.contains(section)) ScrollTo(*targets.at(section));
}

// Scrolls to `part` after the layout. Waits for two updates, because sections have no height when they first become
// visible.
Routine UIShop::ScrollToAfterLayout(Ref<Object> target) {
    constexpr float titleHeight = 130;
    co_await NextStep();
    co_await NextStep();
    sc->ScrollChildToStart(*target, titleHeight);
}

namespace {
// A dot that is visible if the player can pay for a chest.
class UINotiTabItemShop : public UINoti {
    bool HasNoti() override {
        return Save::User.HasCurrency(CurrencyType::SilverKey, 1) ||
               Save::User.HasCurrency(CurrencyType::GoldenKey, 1) ||
               Save::User.HasCurrency(CurrencyType::Diamond, uint64_t(Base::Chest[ChestType::Royal].Cost));
    }
};
COMPONENT(UINotiTabItemShop, UINoti)
}  // namespace

COMPONENT(UIShop, UIBackableView)
