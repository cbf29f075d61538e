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
struct PaidTerm {
    static constexpr TimeSpan Length = TimeSpan::FromDays(30);

    std::string Transaction;
    DateTime Paid;
    DateTime Moved;  // start in this saved game, if the term has begun in another one; none = it has not
    FIELDS(Transaction, Paid, Moved)

    DateTime GetStart() const { return std::max(Paid, Moved); }
    TimeSpan GetRemainingTime() const { return std::max(TimeSpan(), Paid + Length - GetStart()); }
};

// The subscription. Each purchase grants a reward immediately and 30 more, one per day.
class VipMemberSave : public BaseDataSave {
public:
    static constexpr int RewardsPerPurchase = 31;

    int Buy = 0;
    int DailyRewardCount = 0;  // claimed rewards, including the immediate ones
    DateTime LastDailyRewardTime;
    std::vector<PaidTerm> Purchases;  // sorted by start time
    FIELDS(Buy, DailyRewardCount, LastDailyRewardTime, Purchases)

    // Returns the immediate reward of a purchase. Variant A contains no experience bonus, because items replace
    // experience there.
    static std::vector<LootData> GetPurchaseReward();
    bool IsSubscribed() const { return Buy > 0; }
    // Returns the number of daily rewards that are left.
    int GetRemainingRewardCount() const {
        constexpr int64_t MaxRewards = 10'000;  // 27 years; only a manipulated cloud save contains more
        return int(std::clamp<int64_t>(int64_t(RewardsPerPurchase) * Buy - DailyRewardCount, 0, MaxRewards));
    }
    bool IsExpired() const { return IsSubscribed() && GetRemainingRewardCount() <= 0; }
    // Whether the player has daily rewards left.
    bool IsActive() const { return IsSubscribed() && !IsExpired(); }
    // Whether a daily reward is available now.
    bool HasReward() const;
    // Adds a purchase and its daily rewards. Returns false if the purchase was already added.
    bool Subscribe(const PaidTerm& purchase);
    void ClaimSuccess();
    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;

private:
    // Changes the stored values so that `count` daily rewards are left.
    void SetRemainingRewardCount(int count);
};

// The next daily gift of a month card. The card grants one gift per date, but never more gifts than days since the
// card's start.
struct NextGift {
    std::string Card;  // transaction of the first card in a series without a gap
    double Day = 0;    // when the next gift is available, in days since the start of the series
    int Taken = 0;
    FIELDS(Card, Day, Taken)
};

// The normal and the premium month card.
class NewVipMemberSave : public BaseDataSave {
public:
    bool IsBoughtPremium = false;
    bool IsBoughtNormal = false;
    int ReceivedFreeDaily = -1;  // 1 = today's gift was claimed
    int ReceivedPremiumDaily = -1;
    bool IsRemoveADS = false;  // permanent
    DateTime Time_Of_Existence_Normal;
    DateTime Time_Of_Existence_Premium;
    // All purchased cards, sorted by start time; the end times are calculated from them.
    std::vector<PaidTerm> Normal, Premium;
    NextGift NextNormalGift, NextPremiumGift;
    FIELDS(IsBoughtPremium, IsBoughtNormal, ReceivedFreeDaily, ReceivedPremiumDaily, IsRemoveADS,
           Time_Of_Existence_Normal, Time_Of_Existence_Premium, Normal, Premium, NextNormalGift, NextPremiumGift)

    // Adds a card that starts at its payment or at the end of the previous card. Returns false if the card was already
    // added.
    bool BuyNormal(const PaidTerm& card);
    bool BuyPremium(const PaidTerm& card);
    // Whether a card with this end was active at `time`. A card stays active until its end has certainly passed.
    static bool WasActiveAt(DateTime end, DateTime time);
    DateTime GetEndTime(VipMemberType card) const;
    // Whether the player can buy another card. This is possible as soon as the last one seems to have ended, although
    // it stays active until a time server confirms the end.
    bool IsForSale(VipMemberType card) const;
    // Whether today's gift of the card is available.
    bool HasNormalGift() const;
    bool HasPremiumGift() const;
    void GetDailyRewardNormal();
    void GetDailyRewardPremium();
    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;
};

namespace Save {
extern VipMemberSave VipMember;
extern NewVipMemberSave NewVipMember;
}  // namespace Save

// Whether the player was a member without ads at that time. A card counts until the game has recorded its end, and an
// expired subscription counts too.
bool WasAdFreeMemberAt(DateTime time);
