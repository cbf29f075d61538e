// A daily gift that the player receives for watching an ad. The gifts must be claimed in order, and each of them has a
// daily limit.
#include "ui/daily/UIDailyGiftItem.h"

#include "framework/Events.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/quests/Daily.h"

COMPONENT(UIDailyGiftItem);

namespace {
std::string GetGiftNameKey(int giftId) {
    constexpr int lastNamedGift = 5;  // later gifts share its name
    return "DailyGift/" + std::to_string(std::min(giftId, lastNamedGift));
}

void GrantGift(int giftId) {
    Rewards::GrantAndShow(Base::DailyGift[giftId].Rewards, "Daily Gift");
    Save::MarkRecordsChanged();
    On::ClaimDailyGift.Post();
}

void ClaimGiftOfToday(int giftId) {
    if (Save::DailyGift.GetRemainingClaims(giftId) == 0) return;  // the last claim was used during the ad
    Save::DailyGift.ClaimItem(giftId);
    GrantGift(giftId);
}
}  // namespace

void UIDailyGiftItem::Set(const DailyGiftEntity& gift) {
    id = gift.Id;
    const int remainingClaims = Save::DailyGift.GetRemainingClaims(id);
    GiftName().SetTerm(GetGiftNameKey(id));
    UIRewardItem::ReplaceIcons(gift.Rewards, *rewardContent);
    RemainingClaims().SetTerm("Limit {0}/{1}", {Value(remainingClaims), Value(gift.Limit)});
    ClaimButton().SetActive(remainingClaims > 0);
    NoClaimsLeftLabel().SetActive(remainingClaims == 0);
    ClaimButton().GetComponent<Box>()->Grey = !IsUnlocked();  // a tap on the grey button says which gift comes first
}

bool UIDailyGiftItem::IsUnlocked() const { return Save::DailyGift.CheckPrevItemReceived(id); }

void UIDailyGiftItem::OnClaim() {
    if (IsUnlocked()) ShowAdForGift();
    else ShowToast("Watch_Previous_Ads_First");
}

// If a new day begins during the ad, the gift does not use up a claim of the new day.
void UIDailyGiftItem::ShowAdForGift() {
    auto onRewardEarned = [giftId = id, dayOfAd = Save::DailyGift.LastRefreshTime] {
        const bool hasNewDayBegun = dayOfAd != Save::DailyGift.LastRefreshTime;
        if (hasNewDayBegun) GrantGift(giftId);
        else ClaimGiftOfToday(giftId);
    };
    Rewards::ShowRewardedAd(onRewardEarned);
}
