#include "save/store/Vip.h"

#include "content/store/Offer.h"
#include "save/DataliveManager.h"
#include "save/Search.h"

using UnbiasedTime::UtcNow;

VipMemberSave Save::VipMember;
NewVipMemberSave Save::NewVipMember;

std::vector<LootData> VipMemberSave::Reward() {
    std::vector<LootData> reward = Base::Offer[OfferType::MemberVIP].Reward;
    if (DataliveManager::Variant() == ContentVariant::A)
        std::erase_if(reward, [](const LootData& part) { return part.Type == LootType::ExpBonusVIP; });
    return reward;
}

bool VipMemberSave::HasReward() const { return IsActive() && UnbiasedTime::HasNewDay(LastDailyRewardTime); }

void VipMemberSave::Subscribe(const std::string& transaction, DateTime paid, bool isDelivered) {
    if (std::ranges::count(Purchases, transaction, &PaidTerm::Transaction) > 0) return;
    Fix();
    int daysSince = std::max(0, (UtcNow() - paid).Days());
    int ownLeft = isDelivered ? 0 : std::max(0, RewardsPerPurchase - 1 - daysSince);
    Purchases.insert(std::ranges::upper_bound(Purchases, paid, {}, &PaidTerm::Paid), {transaction, paid});
    int left = 0;  // for who took one each day
    DateTime last;
    auto takeUntil = [&](DateTime moment) { left = std::max(0, left - std::max(0, (moment - last).Days())); };
    for (const PaidTerm& purchase : Purchases) {
        takeUntil(purchase.Paid);
        left += RewardsPerPurchase - 1;
        last = purchase.Paid;
    }
    takeUntil(UtcNow());
    left = std::max(left, DeliveriesLeft() + ownLeft);  // who did not still has them
    if (DeliveriesLeft() >= left) return;
    Buy = (left + RewardsPerPurchase - 1) / RewardsPerPurchase;
    DailyRewardCount = RewardsPerPurchase * Buy - left;
    LastDailyRewardTime = std::max(LastDailyRewardTime, last);
}

void VipMemberSave::ClaimSuccess() {
    DailyRewardCount++;
    LastDailyRewardTime = UtcNow();
    Save::Changed();
}

std::vector<NotedTime> VipMemberSave::Times() {
    std::vector<NotedTime> times{{LastDailyRewardTime}};
    for (PaidTerm& purchase : Purchases) times.push_back({purchase.Paid, NotedTime::Running});
    return times;
}

void VipMemberSave::Fix() {
    if (!IsActive()) Reset();
}

namespace {
constexpr const char* Unlisted = "";  // an earlier version kept only the end of a card

// Cards that were paid on two devices follow each other.
DateTime EndOf(const std::vector<PaidTerm>& cards) {
    DateTime end;
    for (const PaidTerm& card : cards) end = std::max(end, card.Paid) + NewVipMemberSave::Length;
    return end;
}

void Add(std::vector<PaidTerm>& cards, const PaidTerm& card, bool isDelivered, int& received) {
    auto isThere = [&](const PaidTerm& other) {
        return other.Transaction == card.Transaction || (isDelivered && other.Transaction == Unlisted);
    };
    if (std::ranges::any_of(cards, isThere)) return;
    if (UtcNow() >= EndOf(cards)) received = -1;  // a new card brings its first reward today
    cards.insert(std::ranges::upper_bound(cards, card.Paid, {}, &PaidTerm::Paid), card);
}

// Its end, and whether it runs. One that a wrong clock has ended comes back.
void Follow(std::vector<PaidTerm>& cards, DateTime& end, bool& runs) {
    if (cards.empty() && end != DateTime()) cards.push_back({Unlisted, end - NewVipMemberSave::Length});
    end = EndOf(cards);
    runs = end != DateTime() && !UnbiasedTime::IsOver(end.AddMinutes(1));
}
}  // namespace

void NewVipMemberSave::BuyNormal(const PaidTerm& card, bool isDelivered) {
    Add(Normal, card, isDelivered, ReceivedFreeDaily);
    Fix();
    On::OnBuyVipMember.Post();
}

void NewVipMemberSave::BuyPremium(const PaidTerm& card, bool isDelivered) {
    Add(Premium, card, isDelivered, ReceivedPremiumDaily);
    IsRemoveADS = true;
    Fix();
    On::OnBuyVipMember.Post();
}

bool NewVipMemberSave::Ran(DateTime end, DateTime moment) {
    return moment < end || (end != DateTime() && !UnbiasedTime::IsOver(end));
}

void NewVipMemberSave::GetDailyRewardNormal() {
    ReceivedFreeDaily = 1;
    On::OnGetRewardVipMember.Post();
    Save::Changed();
}

void NewVipMemberSave::GetDailyRewardPremium() {
    ReceivedPremiumDaily = 1;
    On::OnGetRewardVipMember.Post();
    Save::Changed();
}

// A card that is kept only because its end is in doubt brings nothing more.
void NewVipMemberSave::NextDay() {
    if (UtcNow() < Time_Of_Existence_Normal) ReceivedFreeDaily = -1;
    if (UtcNow() < Time_Of_Existence_Premium) ReceivedPremiumDaily = -1;
    Save::Changed();
}

std::vector<NotedTime> NewVipMemberSave::Times() {
    std::vector<NotedTime> times;
    for (auto* cards : {&Normal, &Premium})
        for (PaidTerm& card : *cards) times.push_back({card.Paid, NotedTime::Running});
    return times;
}

void NewVipMemberSave::Fix() {
    Follow(Normal, Time_Of_Existence_Normal, IsBoughtNormal);
    Follow(Premium, Time_Of_Existence_Premium, IsBoughtPremium);
    Save::Changed();
}
