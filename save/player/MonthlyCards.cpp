// The normal and the premium monthly card. A player can own both. The record has the same members for each of them, and
// GetCardState() returns the members of one card. MonthlyGift.cpp defines when a card grants its daily gift.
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

NewVipMemberSave::CardState NewVipMemberSave::GetCardState(VipMemberType cardType) {
    if (cardType == VipMemberType::Premium)
        return {Premium, Time_Of_Existence_Premium, IsBoughtPremium, NextPremiumGift, ReceivedPremiumDaily};
    return {Normal, Time_Of_Existence_Normal, IsBoughtNormal, NextNormalGift, ReceivedFreeDaily};
}

bool NewVipMemberSave::AddCard(VipMemberType cardType, const MembershipPurchase& purchase) {
    const bool isNew = MembershipTerms::AddIfNew(GetCardState(cardType).Purchases, purchase);
    if (cardType == VipMemberType::Premium) IsRemoveADS = true;
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

bool NewVipMemberSave::WasCardActiveAt(VipMemberType cardType, DateTime time) const {
    const DateTime cardEnd = GetCardEndTime(cardType);
    const bool hasCard = cardEnd != DateTime();
    return time < cardEnd || (hasCard && !UnbiasedTime::HasPassedOnTrustedClock(cardEnd));
}

DateTime NewVipMemberSave::GetCardEndTime(VipMemberType cardType) const {
    return cardType == VipMemberType::Premium ? Time_Of_Existence_Premium : Time_Of_Existence_Normal;
}

bool NewVipMemberSave::CanBuyCard(VipMemberType cardType) const {
    return GetCardEndTime(cardType) <= UnbiasedTime::UtcNow();
}

void NewVipMemberSave::MarkGiftAsClaimed(VipMemberType cardType) {
    CardState card = GetCardState(cardType);
    card.Gift.Claim(card.Purchases);
    card.GiftStatus = GiftClaimed;
    On::OnGetRewardVipMember.Post();
    Save::MarkRecordsChanged();
}

std::vector<StoredTimeReference> NewVipMemberSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times;
    for (VipMemberType cardType : GetEnumValues<VipMemberType>()) {
        CardState card = GetCardState(cardType);
        times.push_back({card.End, StoredTimeReference::PeriodTime, MembershipPurchase::Length});
        MembershipTerms::AddTimesToCorrect(times, card.Purchases);
    }
    return times;
}

void NewVipMemberSave::Fix() {
    for (VipMemberType cardType : GetEnumValues<VipMemberType>()) {
        ConvertOldCard(GetCardState(cardType));
        UpdateCardState(GetCardState(cardType));
    }
    Save::MarkRecordsChanged();
}

// The first versions stored only the end of the card, and whether the last gift was claimed. Converts such a card.
void NewVipMemberSave::ConvertOldCard(CardState card) {
    const bool isOldFormat = card.Purchases.empty() && card.End != DateTime();
    if (!isOldFormat) return;
    const DateTime cardStart = card.End - MembershipPurchase::Length;
    card.Purchases.push_back({.PaidAt = cardStart});
    const bool wasGiftClaimed = card.GiftStatus == GiftClaimed;
    if (wasGiftClaimed) card.Gift.SetDueTime(cardStart, GetNextLocalMidnight(Save::General.LastTimeOut));
}

// Calculates whether the card is active. A card that has ended only because of a wrong clock becomes active again.
void NewVipMemberSave::UpdateCardState(CardState card) {
    constexpr int graceMinutes = 1;  // the player never loses a card before the displayed time is over
    card.End = MembershipTerms::GetLastSeries(card.Purchases).End;
    const bool hasCard = card.End != DateTime();
    card.IsActive = hasCard && !UnbiasedTime::HasPassedOnTrustedClock(card.End.AddMinutes(graceMinutes));
    if (card.IsActive && card.Gift.IsAvailable(card.Purchases)) card.GiftStatus = GiftUnclaimed;
}
