#include "save/store/IdleReward.h"

#include "content/store/IdleReward.h"
#include "content/store/Vip.h"
#include "engine/base/Log.h"
#include "framework/UnbiasedTime.h"
#include "save/player/User.h"
#include "save/store/Vip.h"

IdleRewardCollectionSave Save::IdleReward;

TimeSpan IdleRewardCollectionSave::Age() const {
    return std::max(UnbiasedTime::UtcNow() - LastTimeGetIdleReward, TimeSpan());
}

int IdleRewardCollectionSave::Most() const {
    if (Save::NewVipMember.IsBoughtPremium) return Base::NewVipMember[VipMemberType::Premium].Max_Reward_Idle;
    if (Save::NewVipMember.IsBoughtNormal) return Base::NewVipMember[VipMemberType::Normal].Max_Reward_Idle;
    return Base::IdleReward[Save::User.LastComplete()].MaxTime;
}

std::vector<LootData> IdleRewardCollectionSave::Worth(int minutes) const {
    constexpr float factors[] = {1, 1.2f, 1.25f};  // by the number of memberships
    float factor = factors[Save::NewVipMember.IsBoughtNormal + Save::NewVipMember.IsBoughtPremium];
    return Base::IdleReward[Save::User.LastComplete()].After(minutes, factor);
}

std::vector<LootData> IdleRewardCollectionSave::Take() {
    if (Minutes() < Least) return {};
    auto grown = Worth(Minutes());
    if (!grown.empty()) SetLastTimeIdleReward();
    return grown;
}

void IdleRewardCollectionSave::SetLastTimeIdleReward() {
    LastTimeGetIdleReward = UnbiasedTime::UtcNow();
    Log("Last time Get Idle Reward : " + LastTimeGetIdleReward.Text());
    Save();
}

void IdleRewardCollectionSave::UnlockIdleReward() {
    IsUnlockIdleReward = true;
    SetLastTimeIdleReward();
}

void IdleRewardCollectionSave::Fix() {
    DailyLimitSave::Fix();
    LastTimeGetIdleReward = UnbiasedTime::NotAhead(LastTimeGetIdleReward);
}

int IdleRewardCollectionSave::FullAmount(BuyEnergyType way) const {
    auto* row = Base::IdleRewardQuick.Find(way);
    return row ? row->DailyLeft : 0;
}
