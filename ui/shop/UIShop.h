#pragma once
#include "engine/screen/Scroll.h"
#include "panels/UIView.h"

ENUM(ShopStatus, None = -1, Offer, BannerS, Chest, Gem, Gold)

// The Shop tab. Shows its sections one below the other.
class UIShop : public UIBackableView {
public:
    Scroll* sc = nullptr;
    Object *offers = nullptr, *bannerS = nullptr, *chests = nullptr, *gems = nullptr, *gold = nullptr;
    FIELDS_AFTER(UIBackableView, sc, offers, bannerS, chests, gems, gold)

    // Scrolls to a section.
    void SetStatus(ShopStatus section);
    // Scrolls to an object within the shop.
    void ScrollTo(Object& target) { Run(WaitForLayoutAndScrollTo(target)); }

private:
    Routine WaitForLayoutAndScrollTo(Ref<Object> target);
};
