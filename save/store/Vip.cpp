#include "save/store/Vip.h"

#include "framework/UnbiasedTime.h"

using UnbiasedTime::UtcNow;

VipMemberSave Save::VipMember;
NewVipMemberSave Save::NewVipMember;

bool VipMemberSave::HasReward() const { return IsActive() && UtcNow() - LastDailyRewardTime >= TimeSpan::FromDays(1); }

void VipMemberSave::SetLastDailyRewardTime() { LastDailyRewardTime = UtcNow(); }

void VipMemberSave::ClaimSuccess() {
    DailyRewardCount++;
    SetLastDailyRewardTime();
    Save();
}

void VipMemberSave::Fix() {
    if (!IsActive()) Reset();
}

void NewVipMemberSave::BuyNormal() {
    IsBoughtNormal = true;
    Time_Of_Existence_Normal = UtcNow().AddDays(30);
    On::OnBuyVipMember.Post();
    Save();
}

void NewVipMemberSave::BuyPremium() {
    IsBoughtPremium = IsRemoveADS = true;
    Time_Of_Existence_Premium = UtcNow().AddDays(30);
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

void NewVipMemberSave::ResetNormalVipMember() {
    IsBoughtNormal = false;
    Save();
}

void NewVipMemberSave::ResetPremiumVipMember() {
    IsBoughtPremium = false;
    Save();
}

void NewVipMemberSave::NextDay() {
    ReceivedFreeDaily = ReceivedPremiumDaily = -1;
    Save();
}

void NewVipMemberSave::Fix() {
    auto isOver = [](DateTime end) { return UtcNow() > end.AddMinutes(1); };
    if (IsBoughtNormal && isOver(Time_Of_Existence_Normal)) ResetNormalVipMember();
    if (IsBoughtPremium && isOver(Time_Of_Existence_Premium)) ResetPremiumVipMember();
}
