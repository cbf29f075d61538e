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

void VipMemberSave::Recover(DateTime bought) {
    int taken = 1 + std::max(0, (UtcNow() - bought).Days());
    if (DeliveriesLeft() >= RewardsPerPurchase - taken) return;
    Buy = 1;
    DailyRewardCount = taken;
    LastDailyRewardTime = std::max(LastDailyRewardTime, bought);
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
