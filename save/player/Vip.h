#pragma once
#include "content/Loot.h"
#include "engine/base/Event.h"
#include "save/player/MonthlyCards.h"

EVENT(OnBuyVipMember, 220)
EVENT(OnGetRewardVipMember, 221)

// The VIP subscription. Each purchase grants an immediate reward and 30 daily rewards. The subscription counts rewards,
// so a player who misses a day can still claim all of them. Monthly cards count days, so a missed gift is lost.
class VipMemberSave : public BaseDataSave {
public:
    static constexpr int RewardsPerPurchase = 31;

    int Buy = 0;               // number of purchases whose rewards are not all claimed
    int DailyRewardCount = 0;  // number of claimed rewards of these purchases, including immediate rewards
    DateTime LastDailyRewardTime;
    std::vector<MembershipPurchase> Purchases;  // sorted by start time
    FIELDS(Buy, DailyRewardCount, LastDailyRewardTime, Purchases)

    // Returns the immediate reward of a purchase. In variant A of the tables, the reward contains no bonus for
    // experience, because heroes gain no experience in battles in this variant.
    static std::vector<LootData> GetPurchaseReward();
    bool IsSubscribed() const { return Buy > 0; }
    // Returns the number of remaining daily rewards.
    int GetRemainingRewardCount() const {
        constexpr int64_t MaxRewards = 10'000;  // 27 years; only a manipulated cloud save contains more
        return int(std::clamp<int64_t>(int64_t(RewardsPerPurchase) * Buy - DailyRewardCount, 0, MaxRewards));
    }
    bool IsExpired() const { return IsSubscribed() && GetRemainingRewardCount() <= 0; }
    // Whether the player has daily rewards left.
    bool IsActive() const { return IsSubscribed() && !IsExpired(); }
    // Whether a daily reward is available now.
    bool HasReward() const;
    // Adds a purchase and its daily rewards. Returns false if the list already contains the purchase.
    bool AddPurchase(const MembershipPurchase& purchase);
    // Marks a daily reward as claimed. The caller grants the reward.
    void ClaimSuccess();
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void BringUpToDate() override;

private:
    // Sets the number of remaining daily rewards.
    void SetRemainingRewardCount(int count);
};

namespace Save {
extern VipMemberSave VipMember;
}  // namespace Save

// Whether the player has a membership without ads now, or had one at `time`. An expired subscription still counts until
// VipMemberSave::BringUpToDate() removes it.
bool WasAdFreeMemberAt(DateTime time);
