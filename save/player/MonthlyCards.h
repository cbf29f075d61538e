#pragma once
#include "content/store/Vip.h"
#include "save/Record.h"
#include "save/player/MembershipTerms.h"

// The next daily gift of a monthly card. A card grants at most one gift per date, and no more gifts than days since its
// start.
struct NextGift {
    std::string FirstTransaction;  // the first purchase in an uninterrupted series of cards
    double DueDay = 0;             // time of the next gift, in days since the start of the series
    int ClaimedCount = 0;          // gifts of this series that the player has claimed
    FIELDS(StoredAs("Card") = FirstTransaction, StoredAs("Day") = DueDay, StoredAs("Taken") = ClaimedCount)
};

// A kind of monthly card. Each purchased card lasts 30 days and grants a gift every day.
class MonthlyCard {
public:
    std::vector<MembershipPurchase> Purchases;  // sorted by start time
    bool IsActive = false;
    DateTime EndTime;  // end of the last purchased card
    NextGift Gift;
    int ReceivedDailyGift = -1;  // 1 = today's gift was claimed; only older versions of the game read this value

    // Whether the last card ended after `time`. If the clock is uncertain, an ended card counts as active.
    bool WasActiveAt(DateTime time) const;
    // Whether the player can claim today's gift.
    bool CanClaimGift() const;
    void ClaimGift();
    // Updates the state of the card from its purchases. A card that has ended only because of a wrong clock becomes
    // active again.
    void Update();
    std::vector<StoredTimeReference> GetTimesToCorrect();

private:
    void ConvertFromFirstVersions();
    // Returns `Gift`, or the first gift if `Gift` belongs to an earlier series of cards.
    NextGift GetNextGift(const MembershipTerms::Series& series) const;
};

// The player's monthly cards.
class NewVipMemberSave : public BaseDataSave {
public:
    MonthlyCard Normal, Premium;
    // Whether a premium card has removed the ads. This is permanent.
    bool IsRemoveADS = false;
    FIELDS(StoredAs("IsBoughtPremium") = Premium.IsActive, StoredAs("IsBoughtNormal") = Normal.IsActive,
           StoredAs("ReceivedFreeDaily") = Normal.ReceivedDailyGift,
           StoredAs("ReceivedPremiumDaily") = Premium.ReceivedDailyGift, IsRemoveADS,
           StoredAs("Time_Of_Existence_Normal") = Normal.EndTime,
           StoredAs("Time_Of_Existence_Premium") = Premium.EndTime, StoredAs("Normal") = Normal.Purchases,
           StoredAs("Premium") = Premium.Purchases, StoredAs("NextNormalGift") = Normal.Gift,
           StoredAs("NextPremiumGift") = Premium.Gift)

    const MonthlyCard& GetCard(VipMemberType type) const { return type == VipMemberType::Premium ? Premium : Normal; }
    // Adds a card. It starts immediately, or at the end of the previous card. Returns false if the card was already
    // added.
    bool BuyNormal(const MembershipPurchase& purchase);
    bool BuyPremium(const MembershipPurchase& purchase);
    bool WasCardActiveAt(VipMemberType type, DateTime time) const { return GetCard(type).WasActiveAt(time); }
    DateTime GetCardEndTime(VipMemberType type) const { return GetCard(type).EndTime; }
    // Whether the player can buy a card of this type. Returns false until the previous card has ended.
    bool CanBuyCard(VipMemberType type) const { return GetCardEndTime(type) <= UnbiasedTime::UtcNow(); }
    bool CanClaimNormalGift() const { return Normal.CanClaimGift(); }
    bool CanClaimPremiumGift() const { return Premium.CanClaimGift(); }
    // Mark today's gift as claimed. The caller grants the reward.
    void GetDailyRewardNormal();
    void GetDailyRewardPremium();
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void Fix() override;
};

namespace Save {
extern NewVipMemberSave NewVipMember;
}  // namespace Save
