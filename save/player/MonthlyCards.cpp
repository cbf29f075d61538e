// The normal and the premium monthly card. Each card grants a gift every day.
#include "save/player/MonthlyCards.h"

#include "framework/LocalTime.h"
#include "save/player/General.h"
#include "save/player/Vip.h"

using UnbiasedTime::UtcNow;

NewVipMemberSave Save::NewVipMember;

namespace {
// Values of `ReceivedDailyGift`.
constexpr int GiftClaimed = 1;
constexpr int GiftUnclaimed = -1;

double DaysBetween(DateTime start, DateTime end) { return (end - start).TotalHours() / 24; }

// Returns when the next gift is available: at the next midnight, or after 20 hours if that is earlier. Players who play
// around midnight could otherwise miss a gift.
DateTime GetNextGiftTime(DateTime claimTime) {
    constexpr double maxWaitHours = 20;
    return std::min(GetNextLocalMidnight(claimTime), claimTime.AddHours(maxWaitHours));
}
}  // namespace

bool MonthlyCard::WasActiveAt(DateTime time) const {
    const bool hasCard = EndTime != DateTime();
    return time < EndTime || (hasCard && !UnbiasedTime::HasPassedOnTrustedClock(EndTime));
}

NextGift MonthlyCard::GetNextGift(const MembershipTerms::Series& series) const {
    const bool isCurrent = Gift.FirstTransaction == series.FirstTransaction;
    return isCurrent ? Gift : NextGift{.FirstTransaction = series.FirstTransaction};
}

// A card grants no more gifts than days have begun since its start. Without this limit, players could claim a gift
// every 20 hours.
bool MonthlyCard::CanClaimGift() const {
    const DateTime now = UtcNow();
    const MembershipTerms::Series series = MembershipTerms::GetLastSeries(Purchases);
    const bool isCardActive = IsActive && now < series.End;
    if (!isCardActive) return false;
    const NextGift nextGift = GetNextGift(series);
    const bool isDue = series.Start.AddDays(nextGift.DueDay) <= now;
    const double begunDays = DaysBetween(series.Start, std::min(GetNextLocalMidnight(now), series.End));
    return isDue && nextGift.ClaimedCount < begunDays;
}

void MonthlyCard::ClaimGift() {
    const MembershipTerms::Series series = MembershipTerms::GetLastSeries(Purchases);
    Gift = {.FirstTransaction = series.FirstTransaction,
            .DueDay = DaysBetween(series.Start, GetNextGiftTime(UtcNow())),
            .ClaimedCount = GetNextGift(series).ClaimedCount + 1};
    ReceivedDailyGift = GiftClaimed;
}

// The first versions stored only the end of the card and whether the last gift was claimed.
void MonthlyCard::ConvertFromFirstVersions() {
    const bool isOldFormat = Purchases.empty() && EndTime != DateTime();
    if (!isOldFormat) return;
    const DateTime cardStart = EndTime - MembershipPurchase::Length;
    Purchases.push_back({.PaidAt = cardStart});
    if (ReceivedDailyGift == GiftClaimed)
        Gift.DueDay = DaysBetween(cardStart, GetNextLocalMidnight(Save::General.LastDailyReset));
}

void MonthlyCard::Update() {
    ConvertFromFirstVersions();
    EndTime = MembershipTerms::GetLastSeries(Purchases).End;
    const bool hasCard = EndTime != DateTime();
    IsActive = hasCard && !UnbiasedTime::HasPassedOnTrustedClock(EndTime.AddMinutes(1));
    if (CanClaimGift()) ReceivedDailyGift = GiftUnclaimed;
}

std::vector<StoredTimeReference> MonthlyCard::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times{
        {.Time = EndTime, .Type = StoredTimeReference::PeriodTime, .Duration = MembershipPurchase::Length}};
    MembershipTerms::AddTimesToCorrect(times, Purchases);
    return times;
}

bool NewVipMemberSave::BuyNormal(const MembershipPurchase& purchase) {
    const bool isNew = MembershipTerms::AddIfNew(Normal.Purchases, purchase);
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

bool NewVipMemberSave::BuyPremium(const MembershipPurchase& purchase) {
    const bool isNew = MembershipTerms::AddIfNew(Premium.Purchases, purchase);
    IsRemoveADS = true;
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

void NewVipMemberSave::GetDailyRewardNormal() {
    Normal.ClaimGift();
    On::OnGetRewardVipMember.Post();
    Save::MarkRecordsChanged();
}

void NewVipMemberSave::GetDailyRewardPremium() {
    Premium.ClaimGift();
    On::OnGetRewardVipMember.Post();
    Save::MarkRecordsChanged();
}

std::vector<StoredTimeReference> NewVipMemberSave::GetTimesToCorrect() {
    std::vector<StoredTimeReference> times = Normal.GetTimesToCorrect();
    std::ranges::copy(Premium.GetTimesToCorrect(), std::back_inserter(times));
    return times;
}

void NewVipMemberSave::Fix() {
    Normal.Update();
    Premium.Update();
    Save::MarkRecordsChanged();
}
