// The items of the black market, with the time until they change. Both the shop and the market's own panel use this
// component. The items change every day, and the player can also replace them by watching an ad.
#include "ui/shop/market/BlackMarketStall.h"

#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/rewards/Rewards.h"
#include "ui/shop/ButtonLock.h"

COMPONENT(BlackMarketStall);

void BlackMarketStall::OnEnable() {
    RecordView::OnEnable();
    RunWhileActive(FollowDays(), Segment::Real);
}

void BlackMarketStall::Redraw() {
    FillRows(ItemList(), ItemTemplate(), Save::BlackMarket.BlackMarketItems,
             [](UIBlackMarketItem& card, const BlackMarketItemSave& item) { card.SetView(item); });
    RefreshButton().SetActive(Save::BlackMarket.CanRefreshItems());
}

// Shows the remaining time of the day every second. When a new day begins, replaces the items.
Routine BlackMarketStall::FollowDays() {
    while (true) {
        Save::BlackMarket.StartNewDayIfDue();
        ShowTimeLeft();
        co_await Seconds(1);
    }
}

void BlackMarketStall::ShowTimeLeft() {
    const DateTime nextDayStart = Save::BlackMarket.DayStart().AddDays(1);
    const TimeSpan timeLeft = nextDayStart - UnbiasedTime::UtcNow();
    const std::string timeText = MathHelper::FormatHoursMinutesAndSeconds(int(timeLeft.TotalSeconds()));
    TimeLeft().SetText(Tr("REFRESH_TIME_SHOP", timeText));
}

void BlackMarketStall::ShowAdForNewItems() {
    if (!Save::BlackMarket.CanRefreshItems()) return;
    // An ad that ends after midnight does not use up a refresh of the new day.
    const DateTime dayOfAd = Save::BlackMarket.DayStart();
    auto replaceItems = [stall = Ref<BlackMarketStall>(*this), dayOfAd] {
        const bool isReplaced = Save::BlackMarket.DrawNewStockAfterAd(dayOfAd);
        const bool isMenuOpen = bool(stall);  // the player may have left the menu during the ad
        if (isReplaced && isMenuOpen) stall->Run(stall->LockRefreshButton(), Segment::Real);
    };
    Rewards::ShowRewardedAd(replaceItems, AdPlacement);
}

// Lets the player see the new items before they can tap again.
Routine BlackMarketStall::LockRefreshButton() {
    constexpr double lockDuration = 1;  // seconds
    const ButtonLock lockUntilEndOfFunction(RefreshButton());
    co_await Seconds(lockDuration);
}
