// Daily gifts that the player receives for watching ads. They must be claimed in order.
#include "content/store/Daily.h"
#include "engine/screen/FillRows.h"
#include "engine/screen/Text.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/quests/Daily.h"

namespace {
constexpr int NumberedGifts = 5;  // number of gifts with their own name; later gifts share the last name

class UIDailyGiftItem : public Component {
public:
    Text *stText = nullptr, *tmpLimit = nullptr;
    Object *rewardContent = nullptr, *claimOn = nullptr, *claimOff = nullptr;
    FIELDS(stText, tmpLimit, rewardContent, claimOn, claimOff)
    ACTIONS(OnClaim)

    void Set(const DailyGiftEntity& gift) {
        id = gift.Id;
        stText->SetTerm("DailyGift/" + std::to_string(std::min(id, NumberedGifts)));
        UIRewardItem::ReplaceIcons(gift.Rewards, *rewardContent);
        int remaining = Save::DailyGift.GetRemainingClaims(id);
        tmpLimit->SetTerm("Limit {0}/{1}", {Value(remaining), Value(gift.Limit)});
        claimOn->SetActive(remaining > 0);
        claimOff->SetActive(remaining == 0);
        claimOn->GetComponent<Box>()->Grey = !Save::DailyGift.CheckPrevItemReceived(id);
    }

    void OnClaim() {
        if (!Save::DailyGift.CheckPrevItemReceived(id)) return ShowToast("Watch_Previous_Ads_First");
        Rewards::ShowRewardedAd([id = id, day = Save::DailyGift.LastRefreshTime] {
            bool isSameDay = day == Save::DailyGift.LastRefreshTime;  // the day may have changed during the ad
            if (isSameDay && Save::DailyGift.GetRemainingClaims(id) < 1) return;
            if (isSameDay) Save::DailyGift.ClaimItem(id);
            Save::MarkRecordsChanged();
            Rewards::GrantAndShow(Base::DailyGift[id].Rewards, "Daily Gift");
            On::ClaimDailyGift.Post();
        });
    }

private:
    int id = 0;
};
COMPONENT(UIDailyGiftItem)

class UIDailyGift : public RecordView<UIBackableView> {
public:
    Object* scrollContent = nullptr;
    const Template* itemPrefab = nullptr;
    Text* tmpRefresh = nullptr;
    FIELDS_AFTER(UIBackableView, scrollContent, itemPrefab, tmpRefresh)

    void Show() override {
        Save::DailyGift.Fix();  // the day may have changed while the game was running
        UIBackableView::Show();
        Redraw();
        RunWhileOpen(UpdateCountdown());
    }

private:
    void Redraw() override {
        FillRows(*scrollContent, *itemPrefab, Base::DailyGift,
                 [](UIDailyGiftItem& item, const DailyGiftEntity& gift) { item.Set(gift); });
    }

    Routine UpdateCountdown() {
        while (true) {
            TimeSpan remaining = Save::DailyGift.GetTimeUntilReset();
            if (remaining <= TimeSpan()) break;
            tmpRefresh->SetTerm("Refresh {0}", {MathHelper::TimeShowHourAndMinute(int(remaining.TotalSeconds()))});
            co_await Seconds(1);
        }
        Save::DailyGift.Reset();
        Hide();
    }
};
COMPONENT(UIDailyGift, UIBackableView)
}  // namespace
