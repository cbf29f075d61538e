#include "save/store/Vip.h"

#include "framework/UnbiasedTime.h"

using UnbiasedTime::UtcNow;

VipMemberSave Save::VipMember;
NewVipMemberSave Save::NewVipMember;

bool VipMemberSave::HasReward() const { return IsActive() && UnbiasedTime::HasNewDay(LastDailyRewardTime); }

void VipMemberSave::SetLastDailyRewardTime() { LastDailyRewardTime = UtcNow(); }

void VipMemberSave::ClaimSuccess() {
    DailyRewardCount++;
    SetLastDailyRewardTime();
    Save();
}

void VipMemberSave::Recover(const std::vector<DateTime>& purchases) {
    int left = 0;
    DateTime last;
    auto takeUntil = [&](DateTime moment) { left = std::max(0, left - std::max(0, (moment - last).Days())); };
    for (DateTime bought : purchases) {
        takeUntil(bought);
        left += RewardsPerPurchase - 1;
        last = bought;
    }
    takeUntil(UtcNow());
    if (DeliveriesLeft() >= left) return;
    Buy = (left + RewardsPerPurchase - 1) / RewardsPerPurchase;
    DailyRewardCount = RewardsPerPurchase * Buy - left;
    LastDailyRewardTime = std::max(LastDailyRewardTime, last);
}

void VipMemberSave::Fix() {
    LastDailyRewardTime = UnbiasedTime::NotAhead(LastDailyRewardTime);
    if (!IsActive()) Reset();
}

void NewVipMemberSave::BuyNormal() {
    IsBoughtNormal = true;
    Time_Of_Existence_Normal = UnbiasedTime::Latest() + Length;
    On::OnBuyVipMember.Post();
    Save();
}

void NewVipMemberSave::BuyPremium() {
    IsBoughtPremium = IsRemoveADS = true;
    Time_Of_Existence_Premium = UnbiasedTime::Latest() + Length;
    On::OnBuyVipMember.Post();
    Save();
}

void NewVipMemberSave::GetDailyRewardNormal() {
    ReceivedFreeDaily = 1;
    On::OnGetRewardVipMember.Post();
    Save();
}

void NewVipMemberSave::GetDailyRewardPremium() {
    ReceivedPremiumDaily = 1;
    On::OnGetRewardVipMember.Post();
    Save();
}

void NewVipMemberSave::NextDay() {
    ReceivedFreeDaily = ReceivedPremiumDaily = -1;
    Save();
}

void NewVipMemberSave::SetRight(const TimeSlip& slip) {
    slip.SetPaidRight(Time_Of_Existence_Normal, Length);
    slip.SetPaidRight(Time_Of_Existence_Premium, Length);
    Save();
}

// Only its end counts, so that one which a wrong clock has ended comes back.
void NewVipMemberSave::Fix() {
    auto runs = [](DateTime& end) {
        end = UnbiasedTime::NotAhead(end, Length);
        return end != DateTime() && !UnbiasedTime::IsOver(end.AddMinutes(1));
    };
    IsBoughtNormal = runs(Time_Of_Existence_Normal);
    IsBoughtPremium = runs(Time_Of_Existence_Premium);
    Save();
}
