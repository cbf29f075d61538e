#pragma once
#include "content/store/Vip.h"
#include "save/Record.h"
#include "save/player/MembershipTerms.h"

// The next daily gift of a monthly card. A card grants at most one gift per date, and no more gifts than days since its
// start. `cards` are the purchased cards of one type.
struct NextGift {
    std::string FirstTransaction;  // the first purchase in an uninterrupted series of cards
    double DueDay = 0;             // time of the next gift, in days since the start of the series
    int ClaimedCount = 0;          // gifts of this series that the player has claimed
    FIELDS(StoredAs("Card") = FirstTransaction, StoredAs("Day") = DueDay, StoredAs("Taken") = ClaimedCount)

    // Whether the player can claim the gift now.
    bool IsAvailable(const std::vector<MembershipPurchase>& cards) const;
    // Claims the gift and calculates when the next one is available.
    void Claim(const std::vector<MembershipPurchase>& cards);
    // Sets when the next gift of a series that began at `seriesStart` is available.
    void SetDueTime(DateTime seriesStart, DateTime dueTime);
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
    bool AddCard(VipMemberType cardType, const MembershipPurchase& purchase);
    bool BuyNormal(const MembershipPurchase& purchase) { return AddCard(VipMemberType::Normal, purchase); }
    bool BuyPremium(const MembershipPurchase& purchase) { return AddCard(VipMemberType::Premium, purchase); }
    // Whether the player's last card of this type ends after `time`. If the clock is uncertain, an ended card counts as
    // active.
    bool HasCardUntil(VipMemberType cardType, DateTime time) const;
    DateTime GetCardEndTime(VipMemberType cardType) const;
    // Whether the player can buy a card of this type. Returns false until the previous card has ended.
    bool CanBuyCard(VipMemberType cardType) const;
    // Whether the player can claim today's gift of the card.
    bool CanClaimNormalGift() const { return IsBoughtNormal && NextNormalGift.IsAvailable(Normal); }
    bool CanClaimPremiumGift() const { return IsBoughtPremium && NextPremiumGift.IsAvailable(Premium); }
    // Marks today's gift as claimed. The caller grants the reward.
    void MarkGiftAsClaimed(VipMemberType cardType);
    void GetDailyRewardNormal() { MarkGiftAsClaimed(VipMemberType::Normal); }
    void GetDailyRewardPremium() { MarkGiftAsClaimed(VipMemberType::Premium); }
    std::vector<StoredTimeReference> GetTimesToCorrect() override;
    void BringUpToDate() override { UpdateCards(); }

private:
    // References to the members of this record that belong to one type of card.
    struct CardReference {
        static constexpr int GiftClaimed = 1, GiftUnclaimed = -1;  // values of `GiftStatus`

        std::vector<MembershipPurchase>& Purchases;
        DateTime& End;
        bool& IsActive;
        NextGift& Gift;
        int& GiftStatus;  // only for older versions of the game

        // Converts a card that was stored by the first versions of the game.
        void ConvertOldFormat();
        // Calculates from the purchases when the card ends, and whether it is active.
        void UpdateEnd();
    };
    CardReference GetCard(VipMemberType cardType);
    // Converts cards from old versions, and ends expired cards.
    void UpdateCards();
};

namespace Save {
extern NewVipMemberSave NewVipMember;
}  // namespace Save
