// The items of the black market, with the time until they change. Both the shop and the market's own panel use this
// component.
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/UINoti.h"
#include "panels/rewards/Rewards.h"
#include "ui/shop/ButtonLock.h"
#include "ui/shop/market/UIBlackMarketItem.h"

namespace {
class BlackMarketStall : public RecordView<> {
public:
    Object *layout = nullptr, *btnRefresh = nullptr;
    const Template* itemPrb = nullptr;
    Text* tmpTime = nullptr;
    FIELDS(layout, btnRefresh, itemPrb, tmpTime)
    ACTIONS(ClickRefresh)

    void ClickRefresh() {
        if (!Save::BlackMarket.CanRefreshItems()) return;
        auto onAdWatched = [stall = Ref<BlackMarketStall>(*this), dayStart = Save::BlackMarket.DayStart()] {
            const bool isRefreshed = Save::BlackMarket.DrawNewStockAfterAd(dayStart);
            if (!isRefreshed) return;
            Save::MarkRecordsChanged();
            if (stall) stall->Run(stall->LockRefreshButton(), Segment::Real);  // the menu may have closed during the ad
        };
        Rewards::ShowRewardedAd(onAdWatched, R_BlackMarket);
    }

private:
    void OnEnable() override {
        RecordView::OnEnable();
        RunWhileActive(FollowDays(), Segment::Real);
    }

    Routine LockRefreshButton() {
        constexpr double lockDuration = 1;  // seconds
        const ButtonLock refreshLock(*btnRefresh);
        co_await Seconds(lockDuration);
    }

    void Redraw() override {
        FillRows(*layout, *itemPrb, Save::BlackMarket.BlackMarketItems,
                 [](UIBlackMarketItem& card, const BlackMarketItemSave& item) { card.SetView(item); });
        btnRefresh->SetActive(Save::BlackMarket.CanRefreshItems());
    }

    // Shows the remaining time of the day every second. When a new day begins, replaces the items.
    Routine FollowDays() {
        while (true) {
            if (Save::BlackMarket.StartNewDayIfDue()) Save::MarkRecordsChanged();  // redraws the items
            ShowTimeLeft();
            co_await Seconds(1);
        }
    }

    void ShowTimeLeft() {
        const DateTime nextDayStart = Save::BlackMarket.DayStart().AddDays(1);
        const TimeSpan timeLeft = nextDayStart - UnbiasedTime::UtcNow();
        const std::string timeText = MathHelper::FormatHoursMinutesAndSeconds(int(timeLeft.TotalSeconds()));
        tmpTime->SetText(Tr("REFRESH_TIME_SHOP", TextMeshUtility::ChangeColor(timeText, "green")));
    }
};
COMPONENT(BlackMarketStall);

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
