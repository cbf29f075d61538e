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

// The normal and the premium monthly card.
class NewVipMemberSave : public BaseDataSave {
public:
    bool IsBoughtPremium = false;
    bool IsBoughtNormal = false;
    // 1 = today's gift was claimed. Only older versions of the game read these values.
    int ReceivedFreeDaily = -1;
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
    bool BuyNormal(const MembershipPurchase& purchase);
    bool BuyPremium(const MembershipPurchase& purchase);
    // Whether the player's last card of this type ended after `time`. If the clock is uncertain, an ended card counts
    // as active.
    bool WasCardActiveAt(VipMemberType cardType, DateTime time) const;
    DateTime GetCardEndTime(VipMemberType cardType) const;
    // Whether the player can buy a card of this type. Returns false until the previous card has ended.
    bool CanBuyCard(VipMemberType cardType) const;
    // Whether the player can claim today's gift of the card.
    bool CanClaimNormalGift() const;
    bool CanClaimPremiumGift() const;
    // Mark today's gift as claimed. The caller grants the reward.
    void GetDailyRewardNormal();
    void GetDailyRewardPremium();
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void Fix() override;
};

namespace Save {
extern NewVipMemberSave NewVipMember;
}  // namespace Save
