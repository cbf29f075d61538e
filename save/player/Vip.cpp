// The VIP subscription. MonthlyCards.cpp contains the monthly cards, the other kind of membership.
#include "save/player/Vip.h"

#include <cmath>

#include "content/store/Offer.h"
#include "save/DataliveManager.h"
#include "save/player/MembershipTerms.h"

using UnbiasedTime::UtcNow;

VipMemberSave Save::VipMember;

std::vector<LootData> VipMemberSave::GetPurchaseReward() {
    std::vector<LootData> rewards = Base::Offer[OfferType::MemberVIP].Reward;
    if (DataliveManager::GetActiveContentVariant() == AbTestVariant::A)
        std::erase_if(rewards, [](const LootData& reward) { return reward.Type == LootType::ExpBonusVIP; });
    return rewards;
}

bool VipMemberSave::HasReward() const { return IsActive() && UnbiasedTime::HasDayPassedSince(LastDailyRewardTime); }

namespace {
int CountPaidDays(const std::vector<MembershipPurchase>& terms) {
    const TimeSpan paidTime = MembershipTerms::GetLastSeries(terms).End - UtcNow();
    return std::max(0, int(std::ceil(paidTime.TotalHours() / 24)));
}
}  // namespace

void VipMemberSave::SetRemainingRewardCount(int count) {
    const int requiredPurchases = (count + RewardsPerPurchase - 1) / RewardsPerPurchase;
    Buy = requiredPurchases;
    DailyRewardCount = RewardsPerPurchase * requiredPurchases - count;
}

// Adds one daily reward for each day by which the purchase extends the subscription. The immediate reward of the
// purchase replaces the daily reward of the first day.
void VipMemberSave::AddDailyRewards(int addedDays, DateTime immediateRewardTime) {
    SetRemainingRewardCount(GetRemainingRewardCount() + addedDays);
    LastDailyRewardTime = std::max(LastDailyRewardTime, immediateRewardTime);
}

bool VipMemberSave::AddPurchase(const MembershipPurchase& purchase) {
    const int previousPaidDays = CountPaidDays(Purchases);
    const bool isNew = MembershipTerms::AddIfNew(Purchases, purchase);
    const int addedDays = CountPaidDays(Purchases) - previousPaidDays;
    if (addedDays > 0) AddDailyRewards(addedDays, purchase.GetStartTime());
    return isNew;
}

void VipMemberSave::ClaimSuccess() {
    DailyRewardCount++;
    LastDailyRewardTime = UtcNow();
    Save::MarkRecordsChanged();
}

std::vector<StoredTimeReference> VipMemberSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times{{LastDailyRewardTime}};
    MembershipTerms::AddTimesToCorrect(times, Purchases);
    return times;
}

void VipMemberSave::Fix() {
    if (!IsActive()) SetRemainingRewardCount(0);
}

bool WasAdFreeMemberAt(DateTime time) {
    const NewVipMemberSave& cards = Save::NewVipMember;
    return Save::VipMember.IsSubscribed() || cards.IsBoughtPremium ||
           cards.WasCardActiveAt(VipMemberType::Premium, time);
}
