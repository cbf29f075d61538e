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
    std::vector<LootData> reward = Base::Offer[OfferType::MemberVIP].Reward;
    if (DataliveManager::GetActiveContentVariant() == ContentVariant::A)
        std::erase_if(reward, [](const LootData& part) { return part.Type == LootType::ExpBonusVIP; });
    return reward;
}

bool VipMemberSave::HasReward() const { return IsActive() && UnbiasedTime::HasDayPassedSince(LastDailyRewardTime); }

namespace {
// A series of paid terms without a gap.
struct TermSeries {
    DateTime Start, End;
    std::string FirstTransaction;  // transaction of the first term
};
TermSeries GetLastSeries(const std::vector<MembershipPurchase>& terms) {
    TermSeries series;
    for (const MembershipPurchase& term : terms) {
        if (term.GetRemainingTime() <= TimeSpan()) continue;
        if (term.GetStartTime() > series.End) series = {term.GetStartTime(), term.GetStartTime(), term.Transaction};
        series.End = series.End + term.GetRemainingTime();
    }
    return series;
}
DateTime GetEnd(const std::vector<MembershipPurchase>& terms) { return GetLastSeries(terms).End; }

// Adds a term in order of its start. Returns false if the list already contains it.
bool AddTerm(std::vector<MembershipPurchase>& terms, const MembershipPurchase& term) {
    if (std::ranges::count(terms, term.Transaction, &MembershipPurchase::Transaction) > 0) return false;
    terms.insert(std::ranges::upper_bound(terms, term.GetStartTime(), {}, &MembershipPurchase::GetStartTime), term);
    return true;
}
}  // namespace

void VipMemberSave::SetRemainingRewardCount(int count) {
    Buy = (count + RewardsPerPurchase - 1) / RewardsPerPurchase;
    DailyRewardCount = RewardsPerPurchase * Buy - count;
}

// Adds one daily reward for each day by which the purchase extends the subscription.
bool VipMemberSave::AddPurchase(const MembershipPurchase& purchase) {
    auto countPaidDays = [this] {
        return std::max(0, int(std::ceil((GetEnd(Purchases) - UtcNow()).TotalHours() / 24)));
    };
    int daysBefore = countPaidDays();
    bool isNew = AddTerm(Purchases, purchase);
    if (int addedDays = countPaidDays() - daysBefore; addedDays > 0) {
        SetRemainingRewardCount(GetRemainingRewardCount() + addedDays);
        LastDailyRewardTime = std::max(LastDailyRewardTime, purchase.GetStartTime());
    }
    return isNew;
}

void VipMemberSave::ClaimSuccess() {
    DailyRewardCount++;
    LastDailyRewardTime = UtcNow();
    Save::MarkRecordsChanged();
}

std::vector<StoredTime> VipMemberSave::GetStoredTimes() {
    std::vector<StoredTime> times{{LastDailyRewardTime}};
    for (MembershipPurchase& purchase : Purchases)
        for (DateTime* moment : {&purchase.Paid, &purchase.Moved}) times.push_back({*moment, StoredTime::PeriodTime});
    return times;
}

void VipMemberSave::Fix() {
    if (!IsActive()) SetRemainingRewardCount(0);
}

namespace {
// Calculates the end of the last card, and whether the card is active. A card that has ended only because of a wrong
// clock becomes active again.
void UpdateCardState(std::vector<MembershipPurchase>& cards, DateTime& end, bool& isActive) {
    end = GetEnd(cards);
    isActive = end != DateTime() && !UnbiasedTime::HasCertainlyPassed(end.AddMinutes(1));
}

double DaysBetween(DateTime from, DateTime to) { return (to - from).TotalHours() / 24; }
// Returns when the next gift is available: at the next midnight, or after 20 hours if that is earlier. Players who play
// around midnight could otherwise miss a gift.
DateTime NextDayAfter(DateTime moment) { return std::min(GetNextLocalMidnight(moment), moment.AddHours(20)); }

// Converts the data of the first versions, which stored only the end of the card and whether the last gift was claimed.
void ConvertOldCard(std::vector<MembershipPurchase>& cards, NextGift& next, DateTime end, bool isClaimed) {
    if (!cards.empty() || end == DateTime()) return;
    cards.push_back({.Paid = end - MembershipPurchase::Length});
    if (isClaimed) next.Day = DaysBetween(cards[0].Paid, GetNextLocalMidnight(Save::General.LastTimeOut));
}

NextGift GetNextGift(const TermSeries& series, const NextGift& stored) {
    return stored.Card == series.FirstTransaction ? stored : NextGift{.Card = series.FirstTransaction};
}

bool IsGiftAvailable(const NextGift& stored, const std::vector<MembershipPurchase>& cards) {
    TermSeries series = GetLastSeries(cards);
    NextGift next = GetNextGift(series, stored);
    DateTime now = UtcNow();
    double startedDays = DaysBetween(series.Start, std::min(GetNextLocalMidnight(now), series.End));
    return series.Start.AddDays(next.Day) <= now && now < series.End && next.Taken < startedDays;
}

void ClaimGift(NextGift& next, const std::vector<MembershipPurchase>& cards) {
    TermSeries series = GetLastSeries(cards);
    next = {series.FirstTransaction, DaysBetween(series.Start, NextDayAfter(UtcNow())),
            GetNextGift(series, next).Taken + 1};
}
}  // namespace

bool NewVipMemberSave::CanClaimNormalGift() const { return IsBoughtNormal && IsGiftAvailable(NextNormalGift, Normal); }
bool NewVipMemberSave::CanClaimPremiumGift() const {
    return IsBoughtPremium && IsGiftAvailable(NextPremiumGift, Premium);
}

bool NewVipMemberSave::BuyNormal(const MembershipPurchase& purchase) {
    bool isNew = AddTerm(Normal, purchase);
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

bool NewVipMemberSave::BuyPremium(const MembershipPurchase& purchase) {
    bool isNew = AddTerm(Premium, purchase);
    IsRemoveADS = true;
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

bool NewVipMemberSave::WasCardActiveAt(DateTime cardEnd, DateTime time) {
    return time < cardEnd || (cardEnd != DateTime() && !UnbiasedTime::HasCertainlyPassed(cardEnd));
}

bool WasAdFreeMemberAt(DateTime time) {
    const NewVipMemberSave& cards = Save::NewVipMember;
    return Save::VipMember.IsSubscribed() || cards.IsBoughtPremium ||
           cards.WasCardActiveAt(cards.Time_Of_Existence_Premium, time);
}

DateTime NewVipMemberSave::GetCardEndTime(VipMemberType cardType) const {
    return cardType == VipMemberType::Premium ? Time_Of_Existence_Premium : Time_Of_Existence_Normal;
}

bool NewVipMemberSave::CanBuyCard(VipMemberType cardType) const {
    return GetCardEndTime(cardType) <= UnbiasedTime::UtcNow();
}

void NewVipMemberSave::GetDailyRewardNormal() {
    ReceivedFreeDaily = 1;
    ClaimGift(NextNormalGift, Normal);
    On::OnGetRewardVipMember.Post();
    Save::MarkRecordsChanged();
}

void NewVipMemberSave::GetDailyRewardPremium() {
    ReceivedPremiumDaily = 1;
    ClaimGift(NextPremiumGift, Premium);
    On::OnGetRewardVipMember.Post();
    Save::MarkRecordsChanged();
}

std::vector<StoredTime> NewVipMemberSave::GetStoredTimes() {
    std::vector<StoredTime> times{{Time_Of_Existence_Normal, StoredTime::PeriodTime, MembershipPurchase::Length},
                                  {Time_Of_Existence_Premium, StoredTime::PeriodTime, MembershipPurchase::Length}};
    for (auto* cards : {&Normal, &Premium})
        for (MembershipPurchase& card : *cards)
            for (DateTime* moment : {&card.Paid, &card.Moved}) times.push_back({*moment, StoredTime::PeriodTime});
    return times;
}

void NewVipMemberSave::Fix() {
    ConvertOldCard(Normal, NextNormalGift, Time_Of_Existence_Normal, ReceivedFreeDaily == 1);
    ConvertOldCard(Premium, NextPremiumGift, Time_Of_Existence_Premium, ReceivedPremiumDaily == 1);
    UpdateCardState(Normal, Time_Of_Existence_Normal, IsBoughtNormal);
    UpdateCardState(Premium, Time_Of_Existence_Premium, IsBoughtPremium);
    if (CanClaimNormalGift()) ReceivedFreeDaily = -1;
    if (CanClaimPremiumGift()) ReceivedPremiumDaily = -1;
    Save::MarkRecordsChanged();
}
