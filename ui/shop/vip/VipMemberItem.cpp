// A monthly card. It has rewards for the purchase, and others that the player can claim every day. There is a normal
// and a premium card, and the player can own both. In the names of records and screens, the cards are "VIP members".
#include "ui/shop/vip/VipMemberItem.h"

#include "content/store/Vip.h"
#include "framework/UnbiasedTime.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "services/store/PurchaseService.h"
#include "ui/quests/Goal.h"
#include "ui/shop/Checkout.h"

COMPONENT(VipMemberItem);

namespace {
NewVipMemberSave& monthlyCards = Save::NewVipMember;

// Returns 0 if the card has expired or the player has never owned it.
TimeSpan GetTimeLeft(VipMemberType card) {
    return std::max(TimeSpan(), monthlyCards.GetCardEndTime(card) - UnbiasedTime::UtcNow());
}

bool OwnsCard(VipMemberType card) { return GetTimeLeft(card) > TimeSpan(); }

bool CanClaimToday(VipMemberType card) {
    return card == VipMemberType::Premium ? monthlyCards.CanClaimPremiumGift() : monthlyCards.CanClaimNormalGift();
}
}  // namespace

void VipMemberItem::OnEnable() {
    constexpr int minutesPerHour = 60;
    const VipMemberEntity& card = GetRow();
    UIRewardItem::ReplaceIcons(card.Instant_Reward, RewardsOfPurchase());
    UIRewardItem::ReplaceIcons(card.Daily_Reward, DailyRewards());
    txtEnergy->SetTerm("MonthCard/Energy", {card.PlusMaxEnergy});
    txtIdle->SetTerm("MonthCard/Idle", {card.Max_Reward_Idle / minutesPerHour});
    txtPrice->SetText(PurchaseService::FormatPrice(card.Product));
    RunWhileActive(UpdateEveryMinute(), Segment::Real);
}

// The card can expire while the player looks at it, or a new daily reward can become available.
Routine VipMemberItem::UpdateEveryMinute() {
    while (true) {
        monthlyCards.BringUpToDate();  // ends the benefits of an expired card
        Redraw();
        co_await Seconds(60);
    }
}

void VipMemberItem::Redraw() {
    const bool ownsThisCard = OwnsCard(GetType());
    const bool hasClaimedToday = ownsThisCard && !CanClaimToday(GetType());
    btnBuy->SetActive(!ownsThisCard);
    btnClaim->SetActive(ownsThisCard);
    activeTag->SetActive(ownsThisCard);
    btnClaim->GetComponent<Box>()->Grey = hasClaimedToday;
    DailyRewards().GetComponent<Box>()->Grey = hasClaimedToday;
    ownsNormal->SetActive(OwnsCard(VipMemberType::Normal));
    ownsPremium->SetActive(OwnsCard(VipMemberType::Premium));
    ShowRemainingDays();
}

// Shows how many days follow after the current one. On the last day, shows a text instead.
void VipMemberItem::ShowRemainingDays() {
    constexpr int hoursPerDay = 24;
    const int daysIncludingCurrent = int(std::ceil(GetTimeLeft(GetType()).TotalHours() / hoursPerDay));
    const bool isLastDay = daysIncludingCurrent <= 1;
    if (isLastDay) txtDays->SetTerm("MonthCard/Last day");
    else txtDays->SetText(FormatGoalText("{0} Days", uint64_t(daysIncludingCurrent - 1)));  // also "1 day"
}

void VipMemberItem::BuyCard() { Checkout::StartPurchase(GetRow().Product); }

void VipMemberItem::ClaimDailyReward() {
    if (!CanClaimToday(GetType())) return;
    monthlyCards.MarkGiftAsClaimed(GetType());
    Rewards::GrantAndShow(GetRow().Daily_Reward, "VipMember Package");
}
