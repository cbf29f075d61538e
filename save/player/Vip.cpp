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
// What he has paid for follows each other, on whichever device.
struct Run {
    DateTime Start, End;
    std::string First;  // the transaction with which it began
};
Run LastRun(const std::vector<PaidTerm>& terms) {
    Run run;
    for (const PaidTerm& term : terms) {
        if (term.GetRemainingTime() <= TimeSpan()) continue;
        if (term.GetStart() > run.End) run = {term.GetStart(), term.GetStart(), term.Transaction};
        run.End = run.End + term.GetRemainingTime();
    }
    return run;
}
DateTime EndOf(const std::vector<PaidTerm>& terms) { return LastRun(terms).End; }

// False: it was known.
bool Add(std::vector<PaidTerm>& terms, const PaidTerm& term) {
    if (std::ranges::count(terms, term.Transaction, &PaidTerm::Transaction) > 0) return false;
    terms.insert(std::ranges::upper_bound(terms, term.GetStart(), {}, &PaidTerm::GetStart), term);
    return true;
}
}  // namespace

void VipMemberSave::SetRemainingRewardCount(int count) {
    Buy = (count + RewardsPerPurchase - 1) / RewardsPerPurchase;
    DailyRewardCount = RewardsPerPurchase * Buy - count;
}

// As many presents as it adds days to all that is paid for.
bool VipMemberSave::Subscribe(const PaidTerm& purchase) {
    auto daysPaid = [this] { return std::max(0, int(std::ceil((EndOf(Purchases) - UtcNow()).TotalHours() / 24))); };
    int before = daysPaid();
    bool isNew = Add(Purchases, purchase);
    if (int added = daysPaid() - before; added > 0) {
        SetRemainingRewardCount(GetRemainingRewardCount() + added);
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
// Its end, and whether it runs. One that a wrong clock has ended comes back.
void Follow(std::vector<PaidTerm>& cards, DateTime& end, bool& runs) {
    end = EndOf(cards);
    runs = end != DateTime() && !UnbiasedTime::HasCertainlyPassed(end.AddMinutes(1));
}

double DaysBetween(DateTime from, DateTime to) { return (to - from).TotalHours() / 24; }
// After a present. Whoever plays about midnight comes twice on one date and not at all on the next.
DateTime NextDayAfter(DateTime moment) { return std::min(GetNextMidnight(moment), moment.AddHours(20)); }

// The first versions noted only the card's end, and whether the present of their last day was taken.
void TakeOver(std::vector<PaidTerm>& cards, NextGift& next, DateTime end, bool isTaken) {
    if (!cards.empty() || end == DateTime()) return;
    cards.push_back({.Paid = end - PaidTerm::Length});
    if (isTaken) next.Day = DaysBetween(cards[0].Paid, GetNextMidnight(Save::General.LastTimeOut));
}

NextGift GiftOf(const Run& run, const NextGift& noted) {
    return noted.Card == run.First ? noted : NextGift{.Card = run.First};
}

bool IsDue(const NextGift& noted, const std::vector<PaidTerm>& cards) {
    Run run = LastRun(cards);
    NextGift next = GiftOf(run, noted);
    DateTime now = UtcNow();
    double begun = DaysBetween(run.Start, std::min(GetNextMidnight(now), run.End));
    return run.Start.AddDays(next.Day) <= now && now < run.End && next.Taken < begun;
}

void Take(NextGift& next, const std::vector<PaidTerm>& cards) {
    Run run = LastRun(cards);
    next = {run.First, DaysBetween(run.Start, NextDayAfter(UtcNow())), GiftOf(run, next).Taken + 1};
}
}  // namespace

bool NewVipMemberSave::HasNormalGift() const { return IsBoughtNormal && IsDue(NextNormalGift, Normal); }
bool NewVipMemberSave::HasPremiumGift() const { return IsBoughtPremium && IsDue(NextPremiumGift, Premium); }

bool NewVipMemberSave::BuyNormal(const PaidTerm& card) {
    bool isNew = Add(Normal, card);
    Fix();
    On::OnBuyVipMember.Post();
    return isNew;
}

bool NewVipMemberSave::BuyPremium(const PaidTerm& card) {
    bool isNew = Add(Premium, card);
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
    Take(NextNormalGift, Normal);
    On::OnGetRewardVipMember.Post();
    Save::MarkChanged();
}

void NewVipMemberSave::GetDailyRewardPremium() {
    ReceivedPremiumDaily = 1;
    Take(NextPremiumGift, Premium);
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
    TakeOver(Normal, NextNormalGift, Time_Of_Existence_Normal, ReceivedFreeDaily == 1);
    TakeOver(Premium, NextPremiumGift, Time_Of_Existence_Premium, ReceivedPremiumDaily == 1);
    Follow(Normal, Time_Of_Existence_Normal, IsBoughtNormal);
    Follow(Premium, Time_Of_Existence_Premium, IsBoughtPremium);
    if (HasNormalGift()) ReceivedFreeDaily = -1;
    if (HasPremiumGift()) ReceivedPremiumDaily = -1;
    Save::MarkChanged();
}
