#include "save/store/IdleReward.h"

#include "content/store/IdleReward.h"
#include "content/store/Vip.h"
#include "engine/base/Log.h"
#include "framework/UnbiasedTime.h"
#include "save/player/User.h"
#include "save/player/Vip.h"

IdleRewardCollectionSave Save::IdleReward;

TimeSpan IdleRewardCollectionSave::GetTimeSinceLastClaim() const {
    return std::max(UnbiasedTime::UtcNow() - LastTimeGetIdleReward, TimeSpan());
}

namespace {
// How fast and how long rewards accumulate. Both depend on the active monthly cards.
struct AccumulationRate {
    int MaxMinutes;  // time after which rewards stop growing
    float Factor;    // reward per minute, relative to a player without cards
};
AccumulationRate GetRateAt(DateTime time) {
    constexpr float factorByCardCount[] = {1, 1.2f, 1.25f};
    const NewVipMemberSave& cards = Save::NewVipMember;
    const bool hasNormalCard = cards.WasCardActiveAt(cards.Time_Of_Existence_Normal, time);
    const bool hasPremiumCard = cards.WasCardActiveAt(cards.Time_Of_Existence_Premium, time);
    int maxMinutes = Base::IdleReward[Save::User.LastComplete()].MaxTime;
    if (hasNormalCard) maxMinutes = Base::NewVipMember[VipMemberType::Normal].Max_Reward_Idle;
    if (hasPremiumCard) maxMinutes = Base::NewVipMember[VipMemberType::Premium].Max_Reward_Idle;
    const int activeCardCount = int(hasNormalCard) + int(hasPremiumCard);
    return {.MaxMinutes = maxMinutes, .Factor = factorByCardCount[activeCardCount]};
}
}  // namespace

// Calculates each minute separately, because a monthly card may have ended in between.
IdleRewardCollectionSave::Accumulation IdleRewardCollectionSave::CalculateAccumulation() const {
    const int elapsedMinutes = int(GetTimeSinceLastClaim().TotalMinutes());
    Accumulation accumulation;
    while (accumulation.Minutes < elapsedMinutes) {
        const AccumulationRate rate = GetRateAt(LastTimeGetIdleReward.AddMinutes(accumulation.Minutes));
        const bool isLimitReached = accumulation.Minutes >= rate.MaxMinutes;
        if (isLimitReached) break;
        accumulation.Amount += rate.Factor;
        accumulation.Minutes++;
    }
    return accumulation;
}

int IdleRewardCollectionSave::GetMaxRewardMinutes() const {
    return std::max(GetRateAt(UnbiasedTime::UtcNow()).MaxMinutes, GetAccumulatedMinutes());
}

std::vector<LootData> IdleRewardCollectionSave::GetAccumulatedReward() const {
    return Base::IdleReward[Save::User.LastComplete()].GetAccumulatedRewards(float(CalculateAccumulation().Amount));
}

std::vector<LootData> IdleRewardCollectionSave::GetRewardForMinutes(int minutes) const {
    const float currentFactor = GetRateAt(UnbiasedTime::UtcNow()).Factor;
    return Base::IdleReward[Save::User.LastComplete()].GetAccumulatedRewards(float(minutes) * currentFactor);
}

std::vector<LootData> IdleRewardCollectionSave::ClaimReward() {
    if (GetAccumulatedMinutes() < MinMinutes) return {};
    const std::vector<LootData> rewards = GetAccumulatedReward();
    if (!rewards.empty()) SetLastTimeIdleReward();
    return rewards;
}

void IdleRewardCollectionSave::SetLastTimeIdleReward() {
    LastTimeGetIdleReward = UnbiasedTime::UtcNow();
    Log("Last time Get Idle Reward : " + LastTimeGetIdleReward.ToString());
    Save::MarkRecordsChanged();
}

void IdleRewardCollectionSave::UnlockIfFirstZoneCompleted() {
    if (IsUnlockIdleReward || Save::User.CompletedZone.empty()) return;
    IsUnlockIdleReward = true;
    SetLastTimeIdleReward();
}

void IdleRewardCollectionSave::Fix() {
    DailyLimitSave::Fix();
    UnlockIfFirstZoneCompleted();
}

int IdleRewardCollectionSave::GetDailyLimit(BuyEnergyType paymentMethod) const {
    auto* quickReward = Base::IdleRewardQuick.Find(paymentMethod);
    return quickReward ? quickReward->DailyLeft : 0;
}
