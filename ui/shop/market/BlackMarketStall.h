#pragma once
#include "panels/RecordView.h"
#include "ui/shop/market/UIBlackMarketItem.h"

// The items of the black market, with the time until they change.
class BlackMarketStall : public RecordView<> {
public:
    Object *layout = nullptr, *btnRefresh = nullptr;
    const Template* itemPrb = nullptr;
    Text* tmpTime = nullptr;
    FIELDS(layout, btnRefresh, itemPrb, tmpTime)
    ACTIONS(ClickRefresh)

    // Replaces the items if the player watches an ad.
    void ShowAdForNewItems();
    void ClickRefresh() { ShowAdForNewItems(); }

private:
    static constexpr const char* AdPlacement = R_BlackMarket;

    Object& ItemList() const { return *layout; }
    const Template& ItemTemplate() const { return *itemPrb; }
    Object& RefreshButton() const { return *btnRefresh; }
    Text& TimeLeft() const { return *tmpTime; }

    void OnEnable() override;
    void Redraw() override;
    Routine FollowDays();
    void ShowTimeLeft();
    Routine LockRefreshButton();
};
