#include "save/player/Vip.h"

#include <cmath>

#include "content/store/Offer.h"
#include "framework/LocalTime.h"
#include "save/DataliveManager.h"
#include "save/player/General.h"

using UnbiasedTime::UtcNow;

VipMemberSave Save::VipMember;
NewVipMemberSave Save::NewVipMember;

std::vector<LootData> VipMemberSave::GetPurchaseReward() {
    std::vector<LootData> rewards = Base::Offer[OfferType::MemberVIP].Reward;
    if (DataliveManager::GetActiveContentVariant() == AbTestVariant::A)
        std::erase_if(rewards, [](const LootData& reward) { return reward.Type == LootType::ExpBonusVIP; });
    return rewards;
}

bool VipMemberSave::HasReward() const { return IsActive() && UnbiasedTime::HasDayPassedSince(LastDailyRewardTime); }

namespace {
// An uninterrupted series of paid membership terms. If the player buys a term early, the new term starts when the
// previous term ends.
struct TermSeries {
    DateTime Start, End;
    std::string FirstTransaction;  // transaction of the first term
};
TermSeries GetLastSeries(const std::vector<MembershipPurchase>& termsByStartTime) {
    TermSeries series;
    for (const MembershipPurchase& term : termsByStartTime) {
        if (term.GetDuration() <= TimeSpan()) continue;
        const DateTime termStart = term.GetStartTime();
        const bool isAfterGap = termStart > series.End;
        if (isAfterGap) series = {.Start = termStart, .End = termStart, .FirstTransaction = term.Transaction};
        series.End = series.End + term.GetDuration();
    }
    return series;
}
DateTime GetEndOfLastTerm(const std::vector<MembershipPurchase>& terms) { return GetLastSeries(terms).End; }

// Inserts a purchase into a list that is sorted by start time. Returns false if the list already contains the purchase.
bool AddIfNew(std::vector<MembershipPurchase>& purchases, const MembershipPurchase& purchase) {
    const bool isKnown = std::ranges::count(purchases, purchase.Transaction, &MembershipPurchase::Transaction) > 0;
    if (isKnown) return false;
    const auto position =
        std::ranges::upper_bound(purchases, purchase.GetStartTime(), {}, &MembershipPurchase::GetStartTime);
    purchases.insert(position, purchase);
    return true;
}

int CountPaidDays(const std::vector<MembershipPurchase>& terms) {
    const TimeSpan paidTime = GetEndOfLastTerm(terms) - UtcNow();
    return std::max(0, int(std::ceil(paidTime.TotalHours() / 24)));
}

void AddTimesOfTerms(std::vector<StoredTimeReference>& times, std::vector<MembershipPurchase>& terms) {
    for (MembershipPurchase& term : terms) {
        times.push_back({.Time = term.PaidAt, .Type = StoredTimeReference::PeriodTime});
        times.push_back({.Time = term.MovedAt, .Type = StoredTimeReference::PeriodTime});
    }
}
}  // namespace

void VipMemberSave::SetRemainingRewardCount(int count) {
    const int requiredPurchases = (count + RewardsPerPurchase - 1) / RewardsPerPurchase;
    Buy = requiredPurchases;
    DailyRewardCount = RewardsPerPurchase * requiredPurchases - count;
}

// Adds one daily reward for each day by which the purchase extends the subscription. The immediate reward of the
// purchase replaces the daily reward of the first day.
void VipMemberSave::AddDailyRewards(int addedDays, DateTime immediateRewardTime) {
    SetRemainingRewardCount(GetRemainingRewardCount() + addedDays);
    LastDailyRewardTime = std::max(LastDailyRewardTime, immediateRewardTime);
}

bool VipMemberSave::AddPurchase(const MembershipPurchase& purchase) {
    const int previousPaidDays = CountPaidDays(Purchases);
    const bool isNew = AddIfNew(Purchases, purchase);
    const int addedDays = CountPaidDays(Purchases) - previousPaidDays;
    if (addedDays > 0) AddDailyRewards(addedDays, purchase.GetStartTime());
    return isNew;
}

void VipMemberSave::ClaimSuccess() {
    DailyRewardCount++;
    LastDailyRewardTime = UtcNow();
    Save::MarkRecordsChanged();
}

std::vector<StoredTimeReference> VipMemberSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times{{LastDailyRewardTime}};
    AddTimesOfTerms(times, Purchases);
    return times;
}

void VipMemberSave::Fix() {
    if (!IsActive()) SetRemainingRewardCount(0);
}

namespace {
// Calculates the end of the last card, and whether the card is active. A card that has ended only because of a wrong
// clock becomes active again.
void UpdateCardState(const std::vector<MembershipPurchase>& cards, DateTime& cardEnd, bool& isActive) {
    cardEnd = GetEndOfLastTerm(cards);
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
NextGift GetNextGift(const TermSeries& series, const NextGift& storedGift) {
    const bool isCurrent = storedGift.FirstTransaction == series.FirstTransaction;
    return isCurrent ? storedGift : NextGift{.FirstTransaction = series.FirstTransaction};
}

bool IsGiftAvailable(const NextGift& storedGift, const std::vector<MembershipPurchase>& cards) {
    const DateTime now = UtcNow();
    const TermSeries series = GetLastSeries(cards);
    const NextGift nextGift = GetNextGift(series, storedGift);
    const double startedDays = DaysBetween(series.Start, std::min(GetNextLocalMidnight(now), series.End));
    const bool isDue = series.Start.AddDays(nextGift.DueDay) <= now;
    const bool isCardActive = now < series.End;
    return isDue && isCardActive && nextGift.ClaimedCount < startedDays;
}

void ClaimGift(NextGift& storedGift, const std::vector<MembershipPurchase>& cards) {
    const TermSeries series = GetLastSeries(cards);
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

bool NewVipMemberSave::BuyNormal(const MembershipPurchase& monthlyCardPurchase) {
    const bool isNew = AddIfNew(Normal, monthlyCardPurchase);
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

bool NewVipMemberSave::BuyPremium(const MembershipPurchase& monthlyCardPurchase) {
    const bool isNew = AddIfNew(Premium, monthlyCardPurchase);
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

bool WasAdFreeMemberAt(DateTime time) {
    const NewVipMemberSave& cards = Save::NewVipMember;
    return Save::VipMember.IsSubscribed() || cards.IsBoughtPremium ||
           cards.WasCardActiveAt(VipMemberType::Premium, time);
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
    AddTimesOfTerms(times, Normal);
    AddTimesOfTerms(times, Premium);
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
