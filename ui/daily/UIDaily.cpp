// The check-in calendar. It shows the rewards of a week. The player receives one on each day on which they open the
// game.
#include "content/store/Daily.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "save/quests/Daily.h"

namespace {
// Returns the index of the current day in the calendar. The first day is 0.
int GetCurrentDay() { return Save::Daily.Select; }

class UIDailyItem : public Component {
public:
    Text* txtDay = nullptr;
    Object *lootContent = nullptr, *tick = nullptr, *select = nullptr;
    FIELDS(txtDay, lootContent, tick, select)

    void Set(int day) {
        const int currentDay = GetCurrentDay();
        const bool isClaimableToday = day == currentDay && Save::Daily.CanReward();
        const bool isClaimed = day <= currentDay && !isClaimableToday;
        txtDay->SetTerm("Day {0}", {Value(day + 1)});
        UIRewardItem::ReplaceIcons(Utils::GetDisplayedRewards(Base::Daily[day].Rewards, isClaimed), *lootContent);
        tick->SetActive(isClaimed);
        select->SetActive(isClaimableToday);
    }
};
COMPONENT(UIDailyItem);

class UIDaily : public UIBackableView {
public:
    Object *days = nullptr, *btnClaim = nullptr, *btnClose = nullptr;
    const Template* dayPrefab = nullptr;
    UIDailyItem* item7 = nullptr;
    FIELDS_AFTER(UIBackableView, days, btnClaim, btnClose, dayPrefab, item7)
    ACTIONS(OnClickClaim)

    void Show() override {
        ShowCurrentWeek();
        btnClaim->SetActive(Save::Daily.CanReward());
        btnClose->SetActive(!Save::Daily.CanReward());
        UIBackableView::Show();
    }

    void OnClickClaim() {
        Hide();
        ClaimRewardOfToday();
    }

    // The back key also claims the reward.
    bool AndroidBackClick() override {
        const bool isHandled = UIBackableView::AndroidBackClick();  // closes the panel
        ClaimRewardOfToday();
        return isHandled;
    }

private:
    static void ClaimRewardOfToday() {
        if (!Save::Daily.CanReward()) return;
        const int currentDay = GetCurrentDay();
        Save::Daily.Accept(currentDay);
        Save::MarkRecordsChanged();
        Rewards::GrantAndShow(Base::Daily[currentDay].Rewards, "Daily Reward");
    }

    void ShowCurrentWeek() {
        constexpr int daysPerWeek = 7;
        // After the player has claimed all rewards, the last week stays visible.
        const int displayedDay = std::min(GetCurrentDay(), Base::Daily.size() - 1);
        const int firstDayOfWeek = displayedDay / daysPerWeek * daysPerWeek;
        const int lastDayOfWeek = firstDayOfWeek + daysPerWeek - 1;
        const auto firstSixDays = std::views::iota(firstDayOfWeek, lastDayOfWeek);
        FillRows(*days, *dayPrefab, firstSixDays, [](UIDailyItem& dayView, int day) { dayView.Set(day); });
        item7->Set(lastDayOfWeek);  // the last day has a larger view
    }
};
COMPONENT(UIDaily, UIBackableView);
}  // namespace
