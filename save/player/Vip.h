#pragma once
#include "content/Loot.h"
#include "content/store/Vip.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "framework/UnbiasedTime.h"
#include "save/Record.h"

EVENT(OnBuyVipMember, 220)
EVENT(OnGetRewardVipMember, 221)

// A paid membership of 30 days.
struct MembershipPurchase {
    static constexpr TimeSpan Length = TimeSpan::FromDays(30);

    std::string Transaction;
    DateTime PaidAt;
    // If the player bought the membership in another saved game, the time when the membership became active in the
    // current saved game. Otherwise, DateTime().
    DateTime MovedAt;
    FIELDS(Transaction, StoredAs("Paid") = PaidAt, StoredAs("Moved") = MovedAt)

    DateTime GetStartTime() const { return std::max(PaidAt, MovedAt); }
    TimeSpan GetDuration() const { return std::max(TimeSpan(), PaidAt + Length - GetStartTime()); }
};

// The VIP subscription. Each purchase grants an immediate reward and 30 daily rewards. The subscription counts rewards,
// so a player who misses a day can still claim all of them. The monthly cards below count days, so a missed gift is
// lost.
class VipMemberSave : public BaseDataSave {
public:
    static constexpr int RewardsPerPurchase = 31;

    int Buy = 0;
    int DailyRewardCount = 0;  // number of claimed rewards, including immediate rewards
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
    void ClaimSuccess();
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void Fix() override;

private:
    void AddDailyRewards(int addedDays, DateTime immediateRewardTime);
    // Sets the number of remaining daily rewards.
    void SetRemainingRewardCount(int count);
};

// The next daily gift of a monthly card. A card grants at most one gift per date, and no more gifts than days since its
// start.
struct NextGift {
    std::string FirstTransaction;  // the first purchase in an uninterrupted series of cards
    double DueDay = 0;             // time of the next gift, in days since the start of the series
    int ClaimedCount = 0;          // gifts of this series that the player has claimed
    FIELDS(StoredAs("Card") = FirstTransaction, StoredAs("Day") = DueDay, StoredAs("Taken") = ClaimedCount)
};

// The normal and the premium monthly card.
class NewVipMemberSave : public BaseDataSave {
public:
    bool IsBoughtPremium = false;
    bool IsBoughtNormal = false;
    int ReceivedFreeDaily = -1;  // 1 = today's gift was claimed
    int ReceivedPremiumDaily = -1;
    // Whether a premium card has removed the ads. This is permanent.
    bool IsRemoveADS = false;
    DateTime Time_Of_Existence_Normal;
    DateTime Time_Of_Existence_Premium;
    // All purchased cards, sorted by start time.
    std::vector<MembershipPurchase> Normal, Premium;
    NextGift NextNormalGift, NextPremiumGift;
    FIELDS(IsBoughtPremium, IsBoughtNormal, ReceivedFreeDaily, ReceivedPremiumDaily, IsRemoveADS,
           Time_Of_Existence_Normal, Time_Of_Existence_Premium, Normal, Premium, NextNormalGift, NextPremiumGift)

    // Adds a card. It starts immediately, or at the end of the previous card. Returns false if the card was already
    // added.
    bool BuyNormal(const MembershipPurchase& monthlyCardPurchase);
    bool BuyPremium(const MembershipPurchase& monthlyCardPurchase);
    // Whether the player's last card of this type ended after `time`. If the clock is uncertain, an ended card counts
    // as active.
    bool WasCardActiveAt(VipMemberType cardType, DateTime time) const;
    DateTime GetCardEndTime(VipMemberType cardType) const;
    // Whether the player can buy a card of this type. Returns false until the previous card has ended.
    bool CanBuyCard(VipMemberType cardType) const;
    // Whether the player can claim today's gift of the card.
    bool CanClaimNormalGift() const;
    bool CanClaimPremiumGift() const;
    void GetDailyRewardNormal();
    void GetDailyRewardPremium();
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void Fix() override;
};

namespace Save {
extern VipMemberSave VipMember;
extern NewVipMemberSave NewVipMember;
}  // namespace Save

// Whether the player has a membership without ads now, or had one at `time`. An expired subscription still counts until
// VipMemberSave::Fix() removes it.
bool WasAdFreeMemberAt(DateTime time);
