#include "ui/shop/UIShop.h"

#include "content/progression/Chest.h"
#include "panels/SceneRoot.h"
#include "panels/UINoti.h"
#include "save/player/Chests.h"
#include "save/player/User.h"

void UIShop::SetStatus(ShopStatus section) {
    using enum ShopStatus;
    const std::map<ShopStatus, Object*> sections = {
        {Offer, offers}, {BannerS, bannerS}, {Chest, chests}, {Gem, gems}, {Gold, gold}};
    if (sections.contains(section)) ScrollTo(*sections.at(section));
}

// Scrolls to `target` after the layout. Waits for two updates, because sections have no height when they first become
// visible.
Routine UIShop::WaitForLayoutAndScrollTo(Ref<Object> target) {
    constexpr float titleHeight = 130;  // pixels
    co_await NextStep();
    co_await NextStep();
    sc->ScrollChildToStart(*target, titleHeight);
}

namespace {
// A dot that is visible if the player can pay for a chest.
class UINotiTabItemShop : public UINoti {
    bool HasNoti() override {
        const bool hasKey =
            Save::User.HasCurrency(CurrencyType::SilverKey, 1) || Save::User.HasCurrency(CurrencyType::GoldenKey, 1);
        const uint64_t royalChestPrice = uint64_t(Base::Chest[ChestType::Royal].Cost);
        return hasKey || Save::User.HasCurrency(CurrencyType::Diamond, royalChestPrice);
    }
};
COMPONENT(UINotiTabItemShop, UINoti);

bool HasFreeChest() {
    return Save::Chest.GetRemainingFreeOpenings(ChestType::Silver) > 0 ||
           Save::Chest.GetRemainingFreeOpenings(ChestType::Royal) > 0;
}

// A mark that is visible while the player can open a chest for free, unless the shop is already open.
class UINotiFreeChest : public UINoti {
    bool HasNoti() override { return !GetPanel<UIShop>().IsActive() && HasFreeChest(); }
    void Update() override { Redraw(); }  // hides the mark as soon as the shop opens
};
COMPONENT(UINotiFreeChest, UINoti);
}  // namespace

COMPONENT(UIShop, UIBackableView);
