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
        auto refresh = [stall = Ref<BlackMarketStall>(*this), day = Save::BlackMarket.LastRefreshTime] {
            bool isSameDay = day == Save::BlackMarket.LastRefreshTime;  // the day may have changed during the ad
            if (!Save::BlackMarket.CanRefreshItems()) return;
            Save::BlackMarket.RefreshItems();
            if (isSameDay) Save::BlackMarket.AddRefreshCount();
            Save::MarkRecordsChanged();
            if (stall) stall->Run(stall->LockRefreshButton(), Segment::Real);
        };
        Rewards::ShowRewardedAd(refresh, R_BlackMarket);
    }

private:
    void OnEnable() override {
        RecordView::OnEnable();
        RunWhileActive(CountDown(), Segment::Real);
    }

    Routine LockRefreshButton() {
        ButtonLock refresh(*btnRefresh);
        co_await Seconds(1);
    }

    void Redraw() override {
        FillRows(*layout, *itemPrb, Save::BlackMarket.BlackMarketItems,
                 [](UIBlackMarketItem& item, const BlackMarketItemSave& entry) { item.SetView(entry); });
        btnRefresh->SetActive(Save::BlackMarket.CanRefreshItems());
    }

    Routine CountDown() {
        while (true) {
            if (Save::BlackMarket.HasNewDay()) {
                Save::BlackMarket.Fix();
                Save::MarkRecordsChanged();
            }
            TimeSpan timeLeft = Save::BlackMarket.LastRefreshTime.AddDays(1) - UnbiasedTime::UtcNow();
            std::string timeText = MathHelper::TimeShowHourAndMinute(int(timeLeft.TotalSeconds()));
            tmpTime->SetText(Tr("REFRESH_TIME_SHOP", TextMeshUtility::ChangeColor(timeText, "#51FCC6")));
            co_await Seconds(1);
        }
    }
};
COMPONENT(BlackMarketStall)

// A dot that is visible if an item is free for watching an ad, or if there are new items.
class UIBlackMarketNoti : public UINoti {
    bool HasNoti() override {
        return Save::BlackMarket.HasNewDay() ||
               std::ranges::any_of(Save::BlackMarket.BlackMarketItems,
                                   [](auto& entry) { return entry.IsAds && !entry.IsSoldOut; });
    }
};
COMPONENT(UIBlackMarketNoti, UINoti)
}  // namespace
