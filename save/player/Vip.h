#pragma once
#include "content/Loot.h"
#include "content/store/Vip.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "framework/UnbiasedTime.h"
#include "save/Record.h"

EVENT(OnBuyVipMember, 220)
EVENT(OnGetRewardVipMember, 221)

// Thirty days that were paid for.
struct PaidTerm {
    static constexpr TimeSpan Length = TimeSpan::FromDays(30);

    std::string Transaction;
    DateTime Paid;
    DateTime Moved;  // until then it ran in an earlier progress of his; none: it never did
    FIELDS(Transaction, Paid, Moved)

    DateTime GetStart() const { return std::max(Paid, Moved); }
    TimeSpan GetRemainingTime() const { return std::max(TimeSpan(), Paid + Length - GetStart()); }
};

// The subscription: each purchase brings a reward at once and 30 more, one a day.
class VipMemberSave : public BaseDataSave {
public:
    static constexpr int RewardsPerPurchase = 31;

    int Buy = 0;
    int DailyRewardCount = 0;  // those of the purchases included
    DateTime LastDailyRewardTime;
    std::vector<PaidTerm> Purchases;  // in their order
    FIELDS(Buy, DailyRewardCount, LastDailyRewardTime, Purchases)

    // What each purchase brings. Who has items in place of experience gets no more of that.
    static std::vector<LootData> GetPurchaseReward();
    bool IsSubscribed() const { return Buy > 0; }
    // How many daily rewards are still to come.
    int GetRemainingRewardCount() const {
        constexpr int64_t most = 10'000;  // that is 27 years: a copy that says more was made to harm
        return int(std::clamp<int64_t>(int64_t(RewardsPerPurchase) * Buy - DailyRewardCount, 0, most));
    }
    bool IsExpired() const { return IsSubscribed() && GetRemainingRewardCount() <= 0; }
    // Runs now.
    bool IsActive() const { return IsSubscribed() && !IsExpired(); }
    // A day has passed since the last one.
    bool HasReward() const;
    // One more purchase, which has brought a reward a day since it was paid. False: it was known.
    bool Subscribe(const PaidTerm& purchase);
    void ClaimSuccess();
    std::vector<StoredTime> GetStoredTimes() override;
    void Fix() override;

private:
    // So many daily rewards are still to come.
    void SetRemainingRewardCount(int count);
};

// A month card brings a present on each date, though never more than days have begun since it was bought.
struct NextGift {
    std::string Card;  // the transaction of the first of those that follow each other
    double Day = 0;    // how many days old that is when the next present may come
    int Taken = 0;
    FIELDS(Card, Day, Taken)
};

// The normal and the premium membership, for 30 days each.
class NewVipMemberSave : public BaseDataSave {
public:
    bool IsBoughtPremium = false;
    bool IsBoughtNormal = false;
    int ReceivedFreeDaily = -1;  // 1: today's reward was taken
    int ReceivedPremiumDaily = -1;
    bool IsRemoveADS = false;  // for good
    DateTime Time_Of_Existence_Normal;
    DateTime Time_Of_Existence_Premium;
    std::vector<PaidTerm> Normal, Premium;  // all cards, in their order, whose ends follow from them
    NextGift NextNormalGift, NextPremiumGift;
    FIELDS(IsBoughtPremium, IsBoughtNormal, ReceivedFreeDaily, ReceivedPremiumDaily, IsRemoveADS,
           Time_Of_Existence_Normal, Time_Of_Existence_Premium, Normal, Premium, NextNormalGift, NextPremiumGift)

    // From when it was paid, or from the last one's end. False: it was known.
    bool BuyNormal(const PaidTerm& card);
    bool BuyPremium(const PaidTerm& card);
    // Whether the card with that end ran at that moment. One runs on until it is certain that it has ended.
    static bool WasActiveAt(DateTime end, DateTime time);
    DateTime GetEndTime(VipMemberType card) const;
    // Whether the next card can be bought: by all that the game knows the last one's days are over. That one may run on
    // until a server is sure of it.
    bool IsForSale(VipMemberType card) const;
    // Whether today's reward is to be had.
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

// Whether he needed no ads at that moment. A card counts until the game has noted its end, and so does a subscription
// that has run out.
bool WasAdFreeMemberAt(DateTime time);
