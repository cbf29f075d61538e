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
class UIDailyItem : public Component {
public:
    Text* txtDay = nullptr;
    Object *lootContent = nullptr, *tick = nullptr, *select = nullptr;
    FIELDS(txtDay, lootContent, tick, select)

    void Set(int day) {
        bool isToday = day == Save::Daily.Select && Save::Daily.CanReward();
        txtDay->SetTerm("Day {0}", {Value(day + 1)});
        bool isClaimed = day <= Save::Daily.Select && !isToday;
        UIRewardItem::ReplaceIcons(Utils::GetDisplayedRewards(Base::Daily[day].Rewards, isClaimed), *lootContent);
        tick->SetActive(isClaimed);
        select->SetActive(isToday);
    }
};
COMPONENT(UIDailyItem)

class UIDaily : public UIBackableView {
public:
    Object *days = nullptr, *btnClaim = nullptr, *btnClose = nullptr;
    const Template* dayPrefab = nullptr;
    UIDailyItem* item7 = nullptr;
    FIELDS_AFTER(UIBackableView, days, btnClaim, btnClose, dayPrefab, item7)
    ACTIONS(OnClickClaim)

    void Show() override {
        // After the player has claimed all rewards, the last week stays visible.
        constexpr int daysPerWeek = 7;
        int currentDay = std::min(Save::Daily.Select, Base::Daily.size() - 1);
        int firstDay = currentDay / daysPerWeek * daysPerWeek;
        FillRows(*days, *dayPrefab, std::array{0, 1, 2, 3, 4, 5},
                 [firstDay](UIDailyItem& item, int day) { item.Set(firstDay + day); });
        item7->Set(firstDay + daysPerWeek - 1);
        btnClaim->SetActive(Save::Daily.CanReward());
        btnClose->SetActive(!Save::Daily.CanReward());
        UIBackableView::Show();
    }

    void OnClickClaim() {
        Hide();
        if (!Save::Daily.CanReward()) return;
        Save::Daily.Accept(Save::Daily.Select);
        Save::MarkRecordsChanged();
        Rewards::GrantAndShow(Base::Daily[Save::Daily.Select].Rewards, "Daily Reward");
    }

    // The back key also claims the reward.
    bool AndroidBackClick() override {
        OnClickClaim();
        return AndroidBackButtonDestroy();
    }
};
COMPONENT(UIDaily, UIBackableView)
}  // namespace
