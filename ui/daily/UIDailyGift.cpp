// The panel with the daily gifts, which the player receives for watching ads. They are reset every day.
#include "engine/screen/FillRows.h"
#include "framework/Texts.h"
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "save/quests/Daily.h"
#include "ui/daily/UIDailyGiftItem.h"

namespace {
class UIDailyGift : public RecordView<UIBackableView> {
public:
    Object* scrollContent = nullptr;
    const Template* itemPrefab = nullptr;
    Text* tmpRefresh = nullptr;
    FIELDS_AFTER(UIBackableView, scrollContent, itemPrefab, tmpRefresh)

    void Show() override {
        Save::DailyGift.BringUpToDate();  // resets the gifts if the day has changed while the game was running
        UIBackableView::Show();
        Redraw();
        RunWhileOpen(CountDownToReset());
    }

private:
    void Redraw() override {
        FillRows(*scrollContent, *itemPrefab, Base::DailyGift,
                 [](UIDailyGiftItem& item, const DailyGiftEntity& gift) { item.Set(gift); });
    }

    Routine CountDownToReset() {
        TimeSpan timeUntilReset = Save::DailyGift.GetTimeUntilReset();
        while (timeUntilReset > TimeSpan()) {
            const int remainingSeconds = int(timeUntilReset.TotalSeconds());
            tmpRefresh->SetTerm("Refresh {0}", {MathHelper::FormatHoursMinutesAndSeconds(remainingSeconds)});
            co_await Seconds(1);
            timeUntilReset = Save::DailyGift.GetTimeUntilReset();
        }
        Save::DailyGift.Reset();
        Hide();
    }
};
COMPONENT(UIDailyGift, UIBackableView);
}  // namespace
