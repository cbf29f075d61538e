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
struct Rate {
    int MaxMinutes;  // time after which rewards stop growing
    float Factor;    // reward per minute, relative to a player without cards
};
Rate GetRateAt(DateTime moment) {
    constexpr float factorsByCards[] = {1, 1.2f, 1.25f};  // index = number of active monthly cards
    auto& cards = Save::NewVipMember;
    bool hasNormal = cards.WasCardActiveAt(cards.Time_Of_Existence_Normal, moment);
    bool hasPremium = cards.WasCardActiveAt(cards.Time_Of_Existence_Premium, moment);
    int maxMinutes = Base::IdleReward[Save::User.LastComplete()].MaxTime;
    if (hasNormal) maxMinutes = Base::NewVipMember[VipMemberType::Normal].Max_Reward_Idle;
    if (hasPremium) maxMinutes = Base::NewVipMember[VipMemberType::Premium].Max_Reward_Idle;
    const int activeCards = int(hasNormal) + int(hasPremium);
    return {maxMinutes, factorsByCards[activeCards]};
}
}  // namespace

// Calculates each minute separately, because a monthly card may have ended in between.
IdleRewardCollectionSave::Accumulation IdleRewardCollectionSave::CalculateAccumulation() const {
    Accumulation growth;
    for (int age = int(GetTimeSinceLastClaim().TotalMinutes()); growth.Minutes < age; growth.Minutes++) {
        Rate rate = GetRateAt(LastTimeGetIdleReward.AddMinutes(growth.Minutes));
        if (growth.Minutes >= rate.MaxMinutes) break;
        growth.Amount += rate.Factor;
    }
    return growth;
}

int IdleRewardCollectionSave::GetMaxRewardMinutes() const {
    return std::max(GetRateAt(UnbiasedTime::UtcNow()).MaxMinutes, GetAccumulatedMinutes());
}

std::vector<LootData> IdleRewardCollectionSave::GetAccumulatedReward() const {
    return Base::IdleReward[Save::User.LastComplete()].GetAccumulatedRewards(float(CalculateAccumulation().Amount));
}

std::vector<LootData> IdleRewardCollectionSave::GetRewardForMinutes(int minutes) const {
    return Base::IdleReward[Save::User.LastComplete()].GetAccumulatedRewards(float(minutes) *
                                                                             GetRateAt(UnbiasedTime::UtcNow()).Factor);
}

std::vector<LootData> IdleRewardCollectionSave::ClaimReward() {
    if (GetAccumulatedMinutes() < MinMinutes) return {};
    auto reward = GetAccumulatedReward();
    if (!reward.empty()) SetLastTimeIdleReward();
    return reward;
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
    auto* row = Base::IdleRewardQuick.Find(paymentMethod);
    return row ? row->DailyLeft : 0;
}
