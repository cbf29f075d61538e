#include "panels/UINoti.h"
#include "save/store/BlackMarket.h"

namespace {
// A dot that is visible if an item is free for watching an ad, or if there are new items.
class UIBlackMarketNoti : public UINoti {
    bool HasNoti() override {
        const bool hasFreeItem =
            std::ranges::any_of(Save::BlackMarket.BlackMarketItems,
                                [](const BlackMarketItemSave& item) { return item.IsAds && !item.IsSoldOut; });
        return hasFreeItem || Save::BlackMarket.HasNewDay();
    }
};
COMPONENT(UIBlackMarketNoti, UINoti);
}  // namespace
