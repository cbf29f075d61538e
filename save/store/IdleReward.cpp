// The idle reward, which grows with the time since the last claim, whether the player is in the game or not. It grows
// faster and longer with a monthly card.
#include "save/store/IdleReward.h"

#include "content/store/IdleReward.h"
#include "content/store/Vip.h"
#include "engine/base/Log.h"
#include "framework/UnbiasedTime.h"
#include "save/player/User.h"
#include "save/player/Vip.h"

IdleRewardCollectionSave Save::IdleReward;

namespace {
// The monthly cards that were active at a certain time. They increase the accumulated rewards.
struct ActiveCards {
    bool HasNormal, HasPremium;
};
ActiveCards GetActiveCardsAt(DateTime time) {
    return {.HasNormal = Save::NewVipMember.HasCardUntil(VipMemberType::Normal, time),
            .HasPremium = Save::NewVipMember.HasCardUntil(VipMemberType::Premium, time)};
}

// Returns the number of minutes after which rewards stop growing.
int GetMaxMinutes(ActiveCards cards) {
    if (cards.HasPremium) return Base::NewVipMember[VipMemberType::Premium].Max_Reward_Idle;
    if (cards.HasNormal) return Base::NewVipMember[VipMemberType::Normal].Max_Reward_Idle;
    const int lastCompletedZone = Save::User.LastComplete();
    return Base::IdleReward[lastCompletedZone].MaxTime;
}

// Returns the reward per minute, relative to a player without cards.
float GetRewardFactor(ActiveCards cards) {
    constexpr float factorWithOneCard = 1.2f;
    constexpr float factorWithBothCards = 1.25f;
    if (cards.HasNormal && cards.HasPremium) return factorWithBothCards;
    return cards.HasNormal || cards.HasPremium ? factorWithOneCard : 1;
}
}  // namespace

TimeSpan IdleRewardCollectionSave::GetTimeSinceLastClaim() const {
    return std::max(UnbiasedTime::UtcNow() - LastClaimTime(), TimeSpan());
}

// Calculates each minute separately, because a monthly card may have ended in between.
IdleRewardCollectionSave::IdleTime IdleRewardCollectionSave::CalculateIdleTime() const {
    const int elapsedMinutes = int(GetTimeSinceLastClaim().TotalMinutes());
    IdleTime accumulation;
    while (accumulation.Minutes < elapsedMinutes) {
        const ActiveCards cards = GetActiveCardsAt(LastClaimTime().AddMinutes(accumulation.Minutes));
        const bool isLimitReached = accumulation.Minutes >= GetMaxMinutes(cards);
        if (isLimitReached) break;
        accumulation.EquivalentMinutes += GetRewardFactor(cards);
        accumulation.Minutes++;
    }
    return accumulation;
}

// If a monthly card has ended since the last claim, the player can have more minutes than the current limit.
int IdleRewardCollectionSave::GetMaxRewardMinutes() const {
    const ActiveCards currentCards = GetActiveCardsAt(UnbiasedTime::UtcNow());
    return std::max(GetMaxMinutes(currentCards), GetAccumulatedMinutes());
}

std::vector<LootData> IdleRewardCollectionSave::GetAccumulatedReward() const {
    // For example, 10 minutes with a monthly card give the same reward as 12 minutes without cards.
    const double minutesWithoutCards = CalculateIdleTime().EquivalentMinutes;
    return Base::IdleReward[Save::User.LastComplete()].GetAccumulatedRewards(float(minutesWithoutCards));
}

std::vector<LootData> IdleRewardCollectionSave::GetRewardForMinutes(int minutes) const {
    const float currentFactor = GetRewardFactor(GetActiveCardsAt(UnbiasedTime::UtcNow()));
    return Base::IdleReward[Save::User.LastComplete()].GetAccumulatedRewards(float(minutes) * currentFactor);
}

std::vector<LootData> IdleRewardCollectionSave::ClaimReward() {
    if (GetAccumulatedMinutes() < MinMinutes) return {};
    const std::vector<LootData> rewards = GetAccumulatedReward();
    if (!rewards.empty()) RestartAccumulation();
    return rewards;
}

void IdleRewardCollectionSave::RestartAccumulation() {
    LastTimeGetIdleReward = UnbiasedTime::UtcNow();
    Log("Last time Get Idle Reward : " + LastClaimTime().ToString());
    Save::MarkRecordsChanged();
}

void IdleRewardCollectionSave::UnlockIfFirstZoneCompleted() {
    if (IsUnlockIdleReward || Save::User.CompletedZone.empty()) return;
    IsUnlockIdleReward = true;
    RestartAccumulation();
}

void IdleRewardCollectionSave::BringUpToDate() {
    DailyLimitSave::BringUpToDate();
    UnlockIfFirstZoneCompleted();
}

int IdleRewardCollectionSave::GetDailyLimit(BuyEnergyType paymentMethod) const {
    auto* quickReward = Base::IdleRewardQuick.Find(paymentMethod);
    return quickReward ? quickReward->DailyLeft : 0;
}
