// The normal and the premium monthly card. Each card grants a gift every day.
#include "save/player/MonthlyCards.h"

#include "framework/LocalTime.h"
#include "save/player/General.h"
#include "save/player/Vip.h"

using UnbiasedTime::UtcNow;

NewVipMemberSave Save::NewVipMember;

namespace {
// Calculates the end of the last card, and whether the card is active. A card that has ended only because of a wrong
// clock becomes active again.
void UpdateCardState(const std::vector<MembershipPurchase>& cards, DateTime& cardEnd, bool& isActive) {
    cardEnd = MembershipTerms::GetLastSeries(cards).End;
    const bool hasCard = cardEnd != DateTime();
    isActive = hasCard && !UnbiasedTime::HasPassedOnTrustedClock(cardEnd.AddMinutes(1));
}

// Values of `ReceivedFreeDaily` and `ReceivedPremiumDaily`.
constexpr int GiftClaimed = 1;
constexpr int GiftUnclaimed = -1;

double DaysBetween(DateTime start, DateTime end) { return (end - start).TotalHours() / 24; }
// Returns when the next gift is available: at the next midnight, or after 20 hours if that is earlier. Players who play
// around midnight could otherwise miss a gift.
DateTime GetNextGiftTime(DateTime claimTime) {
    constexpr double maxWaitHours = 20;
    return std::min(GetNextLocalMidnight(claimTime), claimTime.AddHours(maxWaitHours));
}

// Converts the data of the first versions, which stored only the end of the card and whether the last gift was claimed.
void ConvertOldCard(std::vector<MembershipPurchase>& cards, NextGift& nextGift, DateTime cardEnd, int receivedDaily) {
    const bool isOldFormat = cards.empty() && cardEnd != DateTime();
    if (!isOldFormat) return;
    const DateTime cardStart = cardEnd - MembershipPurchase::Length;
    cards.push_back({.PaidAt = cardStart});
    if (receivedDaily == GiftClaimed)
        nextGift.DueDay = DaysBetween(cardStart, GetNextLocalMidnight(Save::General.LastTimeOut));
}

// Returns the next daily gift in an uninterrupted series of monthly cards. If `storedGift` belongs to an earlier
// series, returns the first gift of `series`.
NextGift GetNextGift(const MembershipTerms::Series& series, const NextGift& storedGift) {
    const bool isCurrent = storedGift.FirstTransaction == series.FirstTransaction;
    return isCurrent ? storedGift : NextGift{.FirstTransaction = series.FirstTransaction};
}

// A card grants no more gifts than days have begun since its start. Without this limit, players could claim a gift
// every 20 hours.
bool IsGiftAvailable(const NextGift& storedGift, const std::vector<MembershipPurchase>& cards) {
    const DateTime now = UtcNow();
    const MembershipTerms::Series series = MembershipTerms::GetLastSeries(cards);
    const NextGift nextGift = GetNextGift(series, storedGift);
    const double begunDays = DaysBetween(series.Start, std::min(GetNextLocalMidnight(now), series.End));
    const bool isDue = series.Start.AddDays(nextGift.DueDay) <= now;
    const bool isCardActive = now < series.End;
    return isDue && isCardActive && nextGift.ClaimedCount < begunDays;
}

void ClaimGift(NextGift& storedGift, const std::vector<MembershipPurchase>& cards) {
    const MembershipTerms::Series series = MembershipTerms::GetLastSeries(cards);
    const NextGift claimedGift = GetNextGift(series, storedGift);
    storedGift = {.FirstTransaction = series.FirstTransaction,
                  .DueDay = DaysBetween(series.Start, GetNextGiftTime(UtcNow())),
                  .ClaimedCount = claimedGift.ClaimedCount + 1};
}
}  // namespace

bool NewVipMemberSave::CanClaimNormalGift() const { return IsBoughtNormal && IsGiftAvailable(NextNormalGift, Normal); }
bool NewVipMemberSave::CanClaimPremiumGift() const {
    return IsBoughtPremium && IsGiftAvailable(NextPremiumGift, Premium);
}

bool NewVipMemberSave::BuyNormal(const MembershipPurchase& purchase) {
    const bool isNew = MembershipTerms::AddIfNew(Normal, purchase);
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

bool NewVipMemberSave::BuyPremium(const MembershipPurchase& purchase) {
    const bool isNew = MembershipTerms::AddIfNew(Premium, purchase);
    IsRemoveADS = true;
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

void NewVipMemberSave::GetDailyRewardNormal() {
    ReceivedFreeDaily = GiftClaimed;
    ClaimGift(NextNormalGift, Normal);
    On::OnGetRewardVipMember.Post();
    Save::MarkRecordsChanged();
}

void NewVipMemberSave::GetDailyRewardPremium() {
    ReceivedPremiumDaily = GiftClaimed;
    ClaimGift(NextPremiumGift, Premium);
    On::OnGetRewardVipMember.Post();
    Save::MarkRecordsChanged();
}

std::vector<StoredTimeReference> NewVipMemberSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times{
        {Time_Of_Existence_Normal, StoredTimeReference::PeriodTime, MembershipPurchase::Length},
        {Time_Of_Existence_Premium, StoredTimeReference::PeriodTime, MembershipPurchase::Length}};
    MembershipTerms::AddTimesToCorrect(times, Normal);
    MembershipTerms::AddTimesToCorrect(times, Premium);
    return times;
}

void NewVipMemberSave::Fix() {
    ConvertOldCard(Normal, NextNormalGift, Time_Of_Existence_Normal, ReceivedFreeDaily);
    ConvertOldCard(Premium, NextPremiumGift, Time_Of_Existence_Premium, ReceivedPremiumDaily);
    UpdateCardState(Normal, Time_Of_Existence_Normal, IsBoughtNormal);
    UpdateCardState(Premium, Time_Of_Existence_Premium, IsBoughtPremium);
    if (CanClaimNormalGift()) ReceivedFreeDaily = GiftUnclaimed;
    if (CanClaimPremiumGift()) ReceivedPremiumDaily = GiftUnclaimed;
    Save::MarkRecordsChanged();
}
