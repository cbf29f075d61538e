// The VIP subscription. MonthlyCards.cpp contains the monthly cards, the other kind of membership.
#include "save/player/Vip.h"

#include <cmath>

#include "content/store/Offer.h"
#include "save/DataliveManager.h"

using UnbiasedTime::UtcNow;

VipMemberSave Save::VipMember;

namespace {
// Returns for how many days the player has paid, starting now.
int CountPaidDays(const std::vector<MembershipPurchase>& purchases) {
    const TimeSpan paidTime = MembershipTerms::GetLastSeries(purchases).End - UtcNow();
    return std::max(0, int(std::ceil(paidTime.TotalHours() / 24)));
}
}  // namespace

std::vector<LootData> VipMemberSave::GetPurchaseReward() {
    std::vector<LootData> rewards = Base::Offer[OfferType::MemberVIP].Reward;
    if (DataliveManager::GetActiveContentVariant() == AbTestVariant::A)
        std::erase_if(rewards, [](const LootData& reward) { return reward.Type == LootType::ExpBonusVIP; });
    return rewards;
}

bool VipMemberSave::HasReward() const { return IsActive() && UnbiasedTime::HasDayPassedSince(LastDailyRewardTime); }

// The record stores purchases and claimed rewards instead of remaining rewards, because the first versions did so.
// For example, 40 remaining rewards are stored as 2 purchases with 62 rewards, of which 22 are claimed.
void VipMemberSave::SetRemainingRewardCount(int count) {
    Buy = (count + RewardsPerPurchase - 1) / RewardsPerPurchase;
    DailyRewardCount = RewardsPerPurchase * Buy - count;
}

bool VipMemberSave::AddPurchase(const MembershipPurchase& purchase) {
    const int previousPaidDays = CountPaidDays(Purchases);
    const bool isNew = MembershipTerms::AddIfNew(Purchases, purchase);
    const int addedDays = CountPaidDays(Purchases) - previousPaidDays;
    if (addedDays > 0) {
        // Each added day has a reward. The immediate reward of the purchase replaces the daily reward of the first day.
        SetRemainingRewardCount(GetRemainingRewardCount() + addedDays);
        LastDailyRewardTime = std::max(LastDailyRewardTime, purchase.GetStartTime());
    }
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

void VipMemberSave::BringUpToDate() {
    if (!IsActive()) SetRemainingRewardCount(0);
}

bool WasAdFreeMemberAt(DateTime time) {
    const NewVipMemberSave& cards = Save::NewVipMember;
    const bool isMemberNow = Save::VipMember.IsSubscribed() || cards.IsBoughtPremium;
    return isMemberNow || cards.HasCardUntil(VipMemberType::Premium, time);
}
