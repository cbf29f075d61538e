// The normal and the premium monthly card. A player can own both. Other code also calls them VIP memberships.
// MonthlyGift.cpp defines when a card grants its daily gift.
//
// The record has the same members for each card, whose stored names say little. For example, the normal card ends at
// `Time_Of_Existence_Normal`. So GetCard() returns a CardReference, which gives clear names to the members of one card.
// Changing them changes the record.
//
// While the clock is uncertain, a card that seems to have ended stays active, so that the player never loses paid days.
#include "save/player/MonthlyCards.h"

#include "save/player/Vip.h"

NewVipMemberSave Save::NewVipMember;

NewVipMemberSave::CardReference NewVipMemberSave::GetCard(VipMemberType cardType) {
    if (cardType == VipMemberType::Premium)
        return {.Purchases = Premium,
                .End = Time_Of_Existence_Premium,
                .IsActive = IsBoughtPremium,
                .Gift = NextPremiumGift,
                .GiftStatus = ReceivedPremiumDaily};
    return {.Purchases = Normal,
            .End = Time_Of_Existence_Normal,
            .IsActive = IsBoughtNormal,
            .Gift = NextNormalGift,
            .GiftStatus = ReceivedFreeDaily};
}

// Does not use GetCard(), because a const function cannot refer to members that others may change.
DateTime NewVipMemberSave::GetCardEndTime(VipMemberType cardType) const {
    return cardType == VipMemberType::Premium ? Time_Of_Existence_Premium : Time_Of_Existence_Normal;
}

bool NewVipMemberSave::AddCard(VipMemberType cardType, const MembershipPurchase& purchase) {
    const bool isNew = MembershipTerms::AddIfNew(GetCard(cardType).Purchases, purchase);
    // If the purchase was already added, repeating the rest does no harm.
    if (cardType == VipMemberType::Premium) IsRemoveADS = true;
    UpdateCards();
    On::OnBuyVipMember.Post();  // updates the screens
    return isNew;
}

// Callers ask only about the past and the present. Only the end of the card matters, so a card that the player buys now
// also covers the hours before the purchase.
bool NewVipMemberSave::HasCardUntil(VipMemberType cardType, DateTime pastTime) const {
    const DateTime cardEnd = GetCardEndTime(cardType);
    const bool hasCard = cardEnd != DateTime();
    const bool hasCertainlyEnded = UnbiasedTime::HasPassedOnTrustedClock(cardEnd);
    return hasCard && (pastTime < cardEnd || !hasCertainlyEnded);
}

// Uses the game's clock, even while it may be ahead. A card that is bought too early starts at the end of the previous
// one, so the player loses nothing.
bool NewVipMemberSave::CanBuyCard(VipMemberType cardType) const {
    return GetCardEndTime(cardType) <= UnbiasedTime::UtcNow();
}

void NewVipMemberSave::MarkGiftAsClaimed(VipMemberType cardType) {
    CardReference card = GetCard(cardType);
    card.Gift.Claim(card.Purchases);
    card.GiftStatus = CardReference::GiftClaimed;
    On::OnGetRewardVipMember.Post();
    Save::MarkRecordsChanged();
}

std::vector<StoredTimeReference> NewVipMemberSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (VipMemberType cardType : GetEnumValues<VipMemberType>()) {
        CardReference card = GetCard(cardType);
        times.push_back({card.End, StoredTimeReference::PeriodTime, MembershipPurchase::Length});
        MembershipTerms::AddTimesToCorrect(times, card.Purchases);
    }
    return times;
}

void NewVipMemberSave::UpdateCards() {
    for (VipMemberType cardType : GetEnumValues<VipMemberType>()) {
        CardReference card = GetCard(cardType);
        card.ConvertOldFormat();
        card.UpdateEnd();
    }
    Save::MarkRecordsChanged();
}

void NewVipMemberSave::CardReference::UpdateEnd() {
    constexpr int graceMinutes = 1;  // the player never loses a card before the displayed time is over
    End = MembershipTerms::GetLastSeries(Purchases).End;
    const bool hasCard = End != DateTime();
    IsActive = hasCard && !UnbiasedTime::HasPassedOnTrustedClock(End.AddMinutes(graceMinutes));
    if (IsActive && Gift.IsAvailable(Purchases)) GiftStatus = GiftUnclaimed;
}
