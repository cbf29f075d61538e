#include "save/store/Vip.h"

#include "save/Search.h"

using UnbiasedTime::UtcNow;

VipMemberSave Save::VipMember;
NewVipMemberSave Save::NewVipMember;

bool VipMemberSave::HasReward() const { return IsActive() && UnbiasedTime::HasNewDay(LastDailyRewardTime); }

void VipMemberSave::Subscribe(const std::string& transaction, DateTime paid, bool isDelivered) {
    if (std::ranges::count(Purchases, transaction, &SubscriptionSave::Transaction) > 0) return;
    Fix();
    int daysSince = std::max(0, (UtcNow() - paid).Days());
    int ownLeft = isDelivered ? 0 : std::max(0, RewardsPerPurchase - 1 - daysSince);
    Purchases.insert(std::ranges::upper_bound(Purchases, paid, {}, &SubscriptionSave::Paid), {transaction, paid});
    int left = 0;  // for who took one each day
    DateTime last;
    auto takeUntil = [&](DateTime moment) { left = std::max(0, left - std::max(0, (moment - last).Days())); };
    for (const SubscriptionSave& purchase : Purchases) {
        takeUntil(purchase.Paid);
        left += RewardsPerPurchase - 1;
        last = purchase.Paid;
    }
    takeUntil(UtcNow());
    left = std::max(left, DeliveriesLeft() + ownLeft);  // who did not still has them
    if (DeliveriesLeft() >= left) return;
    Buy = (left + RewardsPerPurchase - 1) / RewardsPerPurchase;
    DailyRewardCount = RewardsPerPurchase * Buy - left;
    LastDailyRewardTime = std::max(LastDailyRewardTime, last);
}

void VipMemberSave::ClaimSuccess() {
    DailyRewardCount++;
    LastDailyRewardTime = UtcNow();
    Save::Changed();
}

std::vector<NotedTime> VipMemberSave::Times() {
    std::vector<NotedTime> times{{LastDailyRewardTime}};
    for (SubscriptionSave& purchase : Purchases) times.push_back({purchase.Paid, NotedTime::Running});
    return times;
}

void VipMemberSave::Fix() {
    if (!IsActive()) Reset();
}

// A payment is told again at each start, and then changes nothing.
static void Prolong(DateTime& end, int& received, DateTime paid) {
    DateTime newEnd = paid + NewVipMemberSave::Length;
    if (newEnd <= end) return;
    if (UtcNow() >= end) received = -1;  // a new card brings its first reward today
    end = newEnd;
}

void NewVipMemberSave::BuyNormal(DateTime paid) {
    Prolong(Time_Of_Existence_Normal, ReceivedFreeDaily, paid);
    Fix();
    On::OnBuyVipMember.Post();
}

void NewVipMemberSave::BuyPremium(DateTime paid) {
    Prolong(Time_Of_Existence_Premium, ReceivedPremiumDaily, paid);
    IsRemoveADS = true;
    Fix();
    On::OnBuyVipMember.Post();
}

bool NewVipMemberSave::Ran(DateTime end, DateTime moment) {
    return moment < end || (end != DateTime() && !UnbiasedTime::IsOver(end));
}

void NewVipMemberSave::GetDailyRewardNormal() {
    ReceivedFreeDaily = 1;
    On::OnGetRewardVipMember.Post();
    Save::Changed();
}

void NewVipMemberSave::GetDailyRewardPremium() {
    ReceivedPremiumDaily = 1;
    On::OnGetRewardVipMember.Post();
    Save::Changed();
}

// A card that is kept only because its end is in doubt brings nothing more.
void NewVipMemberSave::NextDay() {
    if (UtcNow() < Time_Of_Existence_Normal) ReceivedFreeDaily = -1;
    if (UtcNow() < Time_Of_Existence_Premium) ReceivedPremiumDaily = -1;
    Save::Changed();
}

std::vector<NotedTime> NewVipMemberSave::Times() {
    return {{Time_Of_Existence_Normal, NotedTime::Running, Length},
            {Time_Of_Existence_Premium, NotedTime::Running, Length}};
}

// Only its end counts, so that one which a wrong clock has ended comes back.
void NewVipMemberSave::Fix() {
    auto runs = [](DateTime end) { return end != DateTime() && !UnbiasedTime::IsOver(end.AddMinutes(1)); };
    IsBoughtNormal = runs(Time_Of_Existence_Normal);
    IsBoughtPremium = runs(Time_Of_Existence_Premium);
    Save::Changed();
}
