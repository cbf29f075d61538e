// The normal and the premium monthly card. A player can own both. The record has the same members for each of them, and
// GetCard() returns references to the members of one card. MonthlyGift.cpp defines when a card grants its daily gift.
//
// While the clock is uncertain, a card that seems to have ended stays active, so that the player never loses paid days.
#include "save/player/MonthlyCards.h"

#include "framework/LocalTime.h"
#include "save/player/General.h"
#include "save/player/Vip.h"

NewVipMemberSave Save::NewVipMember;

namespace {
// Values of `ReceivedFreeDaily` and `ReceivedPremiumDaily`.
constexpr int GiftClaimed = 1;
constexpr int GiftUnclaimed = -1;
}  // namespace

NewVipMemberSave::Card NewVipMemberSave::GetCard(VipMemberType cardType) {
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

bool NewVipMemberSave::AddCard(VipMemberType cardType, const MembershipPurchase& purchase) {
    const bool isNew = MembershipTerms::AddIfNew(GetCard(cardType).Purchases, purchase);
    if (cardType == VipMemberType::Premium) IsRemoveADS = true;
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

// Ignores when the card began. So a card that the player buys now also counts for the hours before the purchase.
bool NewVipMemberSave::WasCardActiveAt(VipMemberType cardType, DateTime time) const {
    const DateTime cardEnd = GetCardEndTime(cardType);
    const bool hasCard = cardEnd != DateTime();
    const bool hasCertainlyEnded = UnbiasedTime::HasPassedOnTrustedClock(cardEnd);
    return hasCard && (time < cardEnd || !hasCertainlyEnded);
}

DateTime NewVipMemberSave::GetCardEndTime(VipMemberType cardType) const {
    return cardType == VipMemberType::Premium ? Time_Of_Existence_Premium : Time_Of_Existence_Normal;
}

bool NewVipMemberSave::CanBuyCard(VipMemberType cardType) const {
    return GetCardEndTime(cardType) <= UnbiasedTime::UtcNow();
}

void NewVipMemberSave::MarkGiftAsClaimed(VipMemberType cardType) {
    Card card = GetCard(cardType);
    card.Gift.Claim(card.Purchases);
    card.GiftStatus = GiftClaimed;
    On::OnGetRewardVipMember.Post();
    Save::MarkRecordsChanged();
}

std::vector<StoredTimeReference> NewVipMemberSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (VipMemberType cardType : GetEnumValues<VipMemberType>()) {
        const Card card = GetCard(cardType);
        times.push_back({card.End, StoredTimeReference::PeriodTime, MembershipPurchase::Length});
        MembershipTerms::AddTimesToCorrect(times, card.Purchases);
    }
    return times;
}

void NewVipMemberSave::Fix() {
    for (VipMemberType cardType : GetEnumValues<VipMemberType>()) {
        Card card = GetCard(cardType);
        card.ConvertOldFormat();
        card.UpdateEnd();
    }
    Save::MarkRecordsChanged();
}

// The first versions stored only the end of the card, and whether the last gift was claimed. Converts such a card.
void NewVipMemberSave::Card::ConvertOldFormat() {
    const bool isOldFormat = Purchases.empty() && End != DateTime();
    if (!isOldFormat) return;
    const DateTime cardStart = End - MembershipPurchase::Length;
    Purchases.push_back({.PaidAt = cardStart});
    const bool wasGiftClaimed = GiftStatus == GiftClaimed;
    if (wasGiftClaimed) Gift.SetDueTime(cardStart, GetNextLocalMidnight(Save::General.LastTimeOut));
}

void NewVipMemberSave::Card::UpdateEnd() {
    constexpr int graceMinutes = 1;  // the player never loses a card before the displayed time is over
    End = MembershipTerms::GetLastSeries(Purchases).End;
    const bool hasCard = End != DateTime();
    IsActive = hasCard && !UnbiasedTime::HasPassedOnTrustedClock(End.AddMinutes(graceMinutes));
    if (IsActive && Gift.IsAvailable(Purchases)) GiftStatus = GiftUnclaimed;
}
