#include "save/store/IdleReward.h"

#include "content/store/IdleReward.h"
#include "content/store/Vip.h"
#include "engine/base/Log.h"
#include "framework/UnbiasedTime.h"
#include "save/player/User.h"
#include "save/player/Vip.h"

IdleRewardCollectionSave Save::IdleReward;

TimeSpan IdleRewardCollectionSave::GetAge() const {
    return std::max(UnbiasedTime::UtcNow() - LastTimeGetIdleReward, TimeSpan());
}

namespace {
// What it is by the cards that ran at a moment.
struct Terms {
    int Most;      // minutes
    float Factor;  // what a minute is worth
};
Terms TermsAt(DateTime moment) {
    constexpr float factors[] = {1, 1.2f, 1.25f};  // by the number of cards
    auto& cards = Save::NewVipMember;
    bool hasNormal = cards.WasActiveAt(cards.Time_Of_Existence_Normal, moment);
    bool hasPremium = cards.WasActiveAt(cards.Time_Of_Existence_Premium, moment);
    int most = Base::IdleReward[Save::User.LastComplete()].MaxTime;
    if (hasNormal) most = Base::NewVipMember[VipMemberType::Normal].Max_Reward_Idle;
    if (hasPremium) most = Base::NewVipMember[VipMemberType::Premium].Max_Reward_Idle;
    return {most, factors[hasNormal + hasPremium]};
}
}  // namespace

// Minute by minute, as a card may have ended meanwhile.
IdleRewardCollectionSave::Growth IdleRewardCollectionSave::GetGrowth() const {
    Growth growth;
    for (int age = int(GetAge().TotalMinutes()); growth.Minutes < age; growth.Minutes++) {
        Terms terms = TermsAt(LastTimeGetIdleReward.AddMinutes(growth.Minutes));
        if (growth.Minutes >= terms.Most) break;
        growth.Worth += terms.Factor;
    }
    return growth;
}

int IdleRewardCollectionSave::GetMaxMinutes() const {
    return std::max(TermsAt(UnbiasedTime::UtcNow()).Most, GetRewardedMinutes());
}

std::vector<LootData> IdleRewardCollectionSave::GetReward() const {
    return Base::IdleReward[Save::User.LastComplete()].GetRewardAfter(float(GetGrowth().Worth));
}

std::vector<LootData> IdleRewardCollectionSave::GetRewardFor(int minutes) const {
    return Base::IdleReward[Save::User.LastComplete()].GetRewardAfter(float(minutes) *
                                                                      TermsAt(UnbiasedTime::UtcNow()).Factor);
}

std::vector<LootData> IdleRewardCollectionSave::ClaimReward() {
    if (GetRewardedMinutes() < MinMinutes) return {};
    auto grown = GetReward();
    if (!grown.empty()) SetLastTimeIdleReward();
    return grown;
}

void IdleRewardCollectionSave::SetLastTimeIdleReward() {
    LastTimeGetIdleReward = UnbiasedTime::UtcNow();
    Log("Last time Get Idle Reward : " + LastTimeGetIdleReward.ToString());
    Save::MarkChanged();
}

void IdleRewardCollectionSave::UnlockIfDue() {
    if (IsUnlockIdleReward || Save::User.CompletedZone.empty()) return;
    IsUnlockIdleReward = true;
    SetLastTimeIdleReward();
}

void IdleRewardCollectionSave::Fix() {
    DailyLimitSave::Fix();
    UnlockIfDue();
}

int IdleRewardCollectionSave::GetDailyLimit(BuyEnergyType type) const {
    auto* row = Base::IdleRewardQuick.Find(type);
    return row ? row->DailyLeft : 0;
}
