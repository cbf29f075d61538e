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
std::string GetGiftNameKey(int giftId) {
    constexpr int lastNamedGift = 5;  // later gifts share its name
    return "DailyGift/" + std::to_string(std::min(giftId, lastNamedGift));
}

class UIDailyGiftItem : public Component {
public:
    Text *stText = nullptr, *tmpLimit = nullptr;
    Object* rewardContent = nullptr;
    Object *claimOn = nullptr, *claimOff = nullptr;  // the button, and what replaces it when no claims are left today
    FIELDS(stText, tmpLimit, rewardContent, claimOn, claimOff)
    ACTIONS(OnClaim)

    void Set(const DailyGiftEntity& gift) {
        id = gift.Id;
        const int remainingClaims = Save::DailyGift.GetRemainingClaims(id);
        stText->SetTerm(GetGiftNameKey(id));
        UIRewardItem::ReplaceIcons(gift.Rewards, *rewardContent);
        tmpLimit->SetTerm("Limit {0}/{1}", {Value(remainingClaims), Value(gift.Limit)});
        claimOn->SetActive(remainingClaims > 0);
        claimOff->SetActive(remainingClaims == 0);
        claimOn->GetComponent<Box>()->Grey = !IsUnlocked();  // a tap on the grey button shows which gift comes first
    }

    void OnClaim() {
        if (IsUnlocked()) ShowAdForGift();
        else ShowToast("Watch_Previous_Ads_First");
    }

private:
    // Whether the player has claimed the previous gift today.
    bool IsUnlocked() const { return Save::DailyGift.CheckPrevItemReceived(id); }

    void ShowAdForGift() {
        auto onRewardEarned = [giftId = id, dayOfAd = Save::DailyGift.LastRefreshTime] {
            const bool hasAdStartedYesterday = dayOfAd != Save::DailyGift.LastRefreshTime;
            if (hasAdStartedYesterday) GrantGift(giftId);  // does not use up a claim of the new day
            else ClaimGiftOfToday(giftId);
        };
        Rewards::ShowRewardedAd(onRewardEarned);
    }
    static void ClaimGiftOfToday(int giftId) {
        if (Save::DailyGift.GetRemainingClaims(giftId) == 0) return;  // the last claim was used during the ad
        Save::DailyGift.ClaimItem(giftId);
        GrantGift(giftId);
    }
    static void GrantGift(int giftId) {
        Rewards::GrantAndShow(Base::DailyGift[giftId].Rewards, "Daily Gift");
        Save::MarkRecordsChanged();
        On::ClaimDailyGift.Post();
    }

    int id = 0;
};
COMPONENT(UIDailyGiftItem);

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
