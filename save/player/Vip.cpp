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
    if (DataliveManager::GetVariant() == ContentVariant::A)
        std::erase_if(reward, [](const LootData& part) { return part.Type == LootType::ExpBonusVIP; });
    return reward;
}

bool VipMemberSave::HasReward() const { return IsActive() && UnbiasedTime::HasNewDay(LastDailyRewardTime); }

namespace {
// A series of paid terms without a gap.
struct TermSeries {
    DateTime Start, End;
    std::string FirstTransaction;  // transaction of the first term
};
TermSeries GetLastSeries(const std::vector<PaidTerm>& terms) {
    TermSeries series;
    for (const PaidTerm& term : terms) {
        if (term.GetRemainingTime() <= TimeSpan()) continue;
        if (term.GetStart() > series.End) series = {term.GetStart(), term.GetStart(), term.Transaction};
        series.End = series.End + term.GetRemainingTime();
    }
    return series;
}
DateTime GetEnd(const std::vector<PaidTerm>& terms) { return GetLastSeries(terms).End; }

// Adds a term in order of its start. Returns false if the list already contains it.
bool AddTerm(std::vector<PaidTerm>& terms, const PaidTerm& term) {
    if (std::ranges::count(terms, term.Transaction, &PaidTerm::Transaction) > 0) return false;
    terms.insert(std::ranges::upper_bound(terms, term.GetStart(), {}, &PaidTerm::GetStart), term);
    return true;
}
}  // namespace

void VipMemberSave::SetRemainingRewardCount(int count) {
    Buy = (count + RewardsPerPurchase - 1) / RewardsPerPurchase;
    DailyRewardCount = RewardsPerPurchase * Buy - count;
}

// Adds one daily reward for each day by which the purchase extends the subscription.
bool VipMemberSave::Subscribe(const PaidTerm& purchase) {
    auto countPaidDays = [this] {
        return std::max(0, int(std::ceil((GetEnd(Purchases) - UtcNow()).TotalHours() / 24)));
    };
    int daysBefore = countPaidDays();
    bool isNew = AddTerm(Purchases, purchase);
    if (int addedDays = countPaidDays() - daysBefore; addedDays > 0) {
        SetRemainingRewardCount(GetRemainingRewardCount() + addedDays);
        LastDailyRewardTime = std::max(LastDailyRewardTime, purchase.GetStart());
    }
    return isNew;
}

void VipMemberSave::ClaimSuccess() {
    DailyRewardCount++;
    LastDailyRewardTime = UtcNow();
    Save::MarkChanged();
}

std::vector<StoredTime> VipMemberSave::GetStoredTimes() {
    std::vector<StoredTime> times{{LastDailyRewardTime}};
    for (PaidTerm& purchase : Purchases)
        for (DateTime* moment : {&purchase.Paid, &purchase.Moved}) times.push_back({*moment, StoredTime::Running});
    return times;
}

void VipMemberSave::Fix() {
    if (!IsActive()) SetRemainingRewardCount(0);
}

namespace {
// Calculates the end of the last card, and whether the card is active. A card that has ended only because of a wrong
// clock becomes active again.
void UpdateCardState(std::vector<PaidTerm>& cards, DateTime& end, bool& isActive) {
    end = GetEnd(cards);
    isActive = end != DateTime() && !UnbiasedTime::HasCertainlyPassed(end.AddMinutes(1));
}

double DaysBetween(DateTime from, DateTime to) { return (to - from).TotalHours() / 24; }
// Returns when the next gift is available: at the next midnight, or after 20 hours if that is earlier. Players who play
// around midnight could otherwise miss a gift.
DateTime NextDayAfter(DateTime moment) { return std::min(GetNextMidnight(moment), moment.AddHours(20)); }

// Converts the data of the first versions, which stored only the end of the card and whether the last gift was claimed.
void ConvertOldCard(std::vector<PaidTerm>& cards, NextGift& next, DateTime end, bool isClaimed) {
    if (!cards.empty() || end == DateTime()) return;
    cards.push_back({.Paid = end - PaidTerm::Length});
    if (isClaimed) next.Day = DaysBetween(cards[0].Paid, GetNextMidnight(Save::General.LastTimeOut));
}

NextGift GetNextGift(const TermSeries& series, const NextGift& stored) {
    return stored.Card == series.FirstTransaction ? stored : NextGift{.Card = series.FirstTransaction};
}

bool IsGiftAvailable(const NextGift& stored, const std::vector<PaidTerm>& cards) {
    TermSeries series = GetLastSeries(cards);
    NextGift next = GetNextGift(series, stored);
    DateTime now = UtcNow();
    double startedDays = DaysBetween(series.Start, std::min(GetNextMidnight(now), series.End));
    return series.Start.AddDays(next.Day) <= now && now < series.End && next.Taken < startedDays;
}

void ClaimGift(NextGift& next, const std::vector<PaidTerm>& cards) {
    TermSeries series = GetLastSeries(cards);
    next = {series.FirstTransaction, DaysBetween(series.Start, NextDayAfter(UtcNow())),
            GetNextGift(series, next).Taken + 1};
}
}  // namespace

bool NewVipMemberSave::HasNormalGift() const { return IsBoughtNormal && IsGiftAvailable(NextNormalGift, Normal); }
bool NewVipMemberSave::HasPremiumGift() const { return IsBoughtPremium && IsGiftAvailable(NextPremiumGift, Premium); }

bool NewVipMemberSave::BuyNormal(const PaidTerm& card) {
    bool isNew = AddTerm(Normal, card);
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

bool NewVipMemberSave::BuyPremium(const PaidTerm& card) {
    bool isNew = AddTerm(Premium, card);
    IsRemoveADS = true;
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

bool NewVipMemberSave::WasActiveAt(DateTime end, DateTime time) {
    return time < end || (end != DateTime() && !UnbiasedTime::HasCertainlyPassed(end));
}

bool WasAdFreeMemberAt(DateTime time) {
    const NewVipMemberSave& cards = Save::NewVipMember;
    return Save::VipMember.IsSubscribed() || cards.IsBoughtPremium ||
           cards.WasActiveAt(cards.Time_Of_Existence_Premium, time);
}

DateTime NewVipMemberSave::GetEndTime(VipMemberType card) const {
    return card == VipMemberType::Premium ? Time_Of_Existence_Premium : Time_Of_Existence_Normal;
}

bool NewVipMemberSave::IsForSale(VipMemberType card) const { return GetEndTime(card) <= UnbiasedTime::UtcNow(); }

void NewVipMemberSave::GetDailyRewardNormal() {
    ReceivedFreeDaily = 1;
    ClaimGift(NextNormalGift, Normal);
    On::OnGetRewardVipMember.Post();
    Save::MarkChanged();
}

void NewVipMemberSave::GetDailyRewardPremium() {
    ReceivedPremiumDaily = 1;
    ClaimGift(NextPremiumGift, Premium);
    On::OnGetRewardVipMember.Post();
    Save::MarkChanged();
}

std::vector<StoredTime> NewVipMemberSave::GetStoredTimes() {
    std::vector<StoredTime> times{{Time_Of_Existence_Normal, StoredTime::Running, PaidTerm::Length},
                                  {Time_Of_Existence_Premium, StoredTime::Running, PaidTerm::Length}};
    for (auto* cards : {&Normal, &Premium})
        for (PaidTerm& card : *cards)
            for (DateTime* moment : {&card.Paid, &card.Moved}) times.push_back({*moment, StoredTime::Running});
    return times;
}

void NewVipMemberSave::Fix() {
    ConvertOldCard(Normal, NextNormalGift, Time_Of_Existence_Normal, ReceivedFreeDaily == 1);
    ConvertOldCard(Premium, NextPremiumGift, Time_Of_Existence_Premium, ReceivedPremiumDaily == 1);
    UpdateCardState(Normal, Time_Of_Existence_Normal, IsBoughtNormal);
    UpdateCardState(Premium, Time_Of_Existence_Premium, IsBoughtPremium);
    if (HasNormalGift()) ReceivedFreeDaily = -1;
    if (HasPremiumGift()) ReceivedPremiumDaily = -1;
    Save::MarkChanged();
}
