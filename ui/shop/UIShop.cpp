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

// Sections fill themselves in the step after they are first shown, and have no height before.
Routine UIShop::ScrollAfterLayout(Ref<Object> part) {
    constexpr float roomForTitle = 130;
    co_await NextStep();
    co_await NextStep();
    sc->ScrollChildToStart(*part, roomForTitle);
}

namespace {
// A chest can be opened.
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
