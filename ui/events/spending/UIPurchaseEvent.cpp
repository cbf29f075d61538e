// The spending event. It rewards the player for the money spent in the store within a period. The panel has a row for
// each amount.
#include "engine/device/Language.h"
#include "engine/screen/FillRows.h"
#include "framework/Texts.h"
#include "framework/UnbiasedTime.h"
#include "panels/UINoti.h"
#include "panels/UIView.h"
#include "save/store/PurchaseEvent.h"
#include "ui/events/spending/PurchaseEventItem.h"

namespace {
// Also grants the rewards that the player has earned in the previous period, but not claimed.
void StartNextPeriod() {
    Save::PurchaseEventSave.BringUpToDate();
    Save::MarkRecordsChanged();
}

class UIPurchaseEvent : public RecordView<UIBackableView> {
public:
    Object* contentReward = nullptr;
    Text *currentPurchased = nullptr, *coolDownTimeText = nullptr;
    const Template* purchaseEventItemPrefabs = nullptr;
    FIELDS_AFTER(UIBackableView, contentReward, currentPurchased, coolDownTimeText, purchaseEventItemPrefabs)

    void Show() override {
        if (IsActive()) return;
        UIBackableView::Show();
        Redraw();
        RunWhileOpen(FollowPeriods());
    }

private:
    void Redraw() override {
        currentPurchased->SetText(PurchaseEventItem::FormatDollars(Save::PurchaseEventSave.MoneyPurchased));
        FillRows(*contentReward, *purchaseEventItemPrefabs, Base::PurchaseEventTable,
                 [](PurchaseEventItem& item, const PurchaseEventEntity& tier) { item.SetUp(tier); });
    }

    // Shows the remaining time of the period every second. If the period ends while the panel is open, starts the next
    // one after a few seconds.
    Routine FollowPeriods() {
        constexpr double pauseBetweenPeriods = 5;  // seconds
        while (true) {
            const DateTime nextStart = Save::PurchaseEventSave.PeriodEnd().AddSeconds(pauseBetweenPeriods);
            if (UnbiasedTime::HasPassedOnTrustedClock(nextStart)) StartNextPeriod();
            ShowTimeLeft();
            co_await Seconds(1);
        }
    }
    void ShowTimeLeft() {
        const TimeSpan timeLeft = Save::PurchaseEventSave.PeriodEnd() - UnbiasedTime::UtcNow();
        const std::string duration = MathExtension::FormatDurationWithoutSeconds(timeLeft);
        coolDownTimeText->SetText(Tr("END_IN") + " " +
                                  TextMeshUtility::ChangeColor(duration, TextMeshUtility::CountdownColor));
    }
};
COMPONENT(UIPurchaseEvent, UIBackableView);

class UINotiPurchaseEvent : public UINoti {
    bool HasNoti() override {
        return std::ranges::any_of(Base::PurchaseEventTable,
                                   [](auto& tier) { return Save::PurchaseEventSave.CanClaimReward(tier); });
    }
};
COMPONENT(UINotiPurchaseEvent, UINoti);
}  // namespace
