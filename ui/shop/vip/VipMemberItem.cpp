// A monthly card, with its rewards and a button that buys it or claims the daily reward. There is a normal and a
// premium card, and the player can own both. Owners are members, so records call the cards `VipMember`.
#include "content/store/Vip.h"
#include "engine/screen/Text.h"
#include "framework/UnbiasedTime.h"
#include "panels/RecordView.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/player/Vip.h"
#include "services/store/PurchaseService.h"
#include "ui/quests/Goal.h"
#include "ui/shop/Checkout.h"

namespace {
NewVipMemberSave& monthlyCards = Save::NewVipMember;

class VipMemberItem : public RecordView<> {
public:
    VipMemberType vipMemberType = VipMemberType::Normal;
    Object *instantLayout = nullptr, *dailyLayout = nullptr;
    Text *txtEnergy = nullptr, *txtIdle = nullptr, *txtDays = nullptr, *txtPrice = nullptr;
    Object *ownsNormal = nullptr, *ownsPremium = nullptr;  // show which of the two cards the player owns
    Object *activeTag = nullptr, *btnBuy = nullptr, *btnClaim = nullptr;
    FIELDS(vipMemberType, instantLayout, dailyLayout, txtEnergy, txtIdle, txtDays, txtPrice, ownsNormal, ownsPremium,
           activeTag, btnBuy, btnClaim)
    ACTIONS(GetPurchase, GetDailyReward)

    // Called when the player taps the button that buys the card.
    void GetPurchase() { Checkout::StartPurchase(GetRow().Product); }
    // Called when the player taps the button that claims the daily reward.
    void GetDailyReward() {
        if (!CanClaimDailyReward()) return;
        monthlyCards.MarkGiftAsClaimed(vipMemberType);
        Rewards::GrantAndShow(GetRow().Daily_Reward, "VipMember Package");
    }

private:
    const VipMemberEntity& GetRow() const { return Base::NewVipMember[vipMemberType]; }
    bool IsPremium() const { return vipMemberType == VipMemberType::Premium; }
    // Whether the player owns a card of this type that has not expired.
    static bool OwnsCard(VipMemberType cardType) {
        return monthlyCards.GetCardEndTime(cardType) > UnbiasedTime::UtcNow();
    }
    bool CanClaimDailyReward() const {
        return IsPremium() ? monthlyCards.CanClaimPremiumGift() : monthlyCards.CanClaimNormalGift();
    }

    void OnEnable() override {
        constexpr int minutesPerHour = 60;
        const VipMemberEntity& card = GetRow();
        UIRewardItem::ReplaceIcons(card.Instant_Reward, *instantLayout);
        UIRewardItem::ReplaceIcons(card.Daily_Reward, *dailyLayout);
        txtEnergy->SetTerm("MonthCard/Energy", {card.PlusMaxEnergy});
        txtIdle->SetTerm("MonthCard/Idle", {card.Max_Reward_Idle / minutesPerHour});
        txtPrice->SetText(PurchaseService::FormatPrice(card.Product));
        RunWhileActive(UpdateEveryMinute(), Segment::Real);
    }

    // Redraws the monthly card every minute, because the card can expire, or a new daily reward can become available.
    Routine UpdateEveryMinute() {
        while (true) {
            monthlyCards.BringUpToDate();  // removes an expired card
            Redraw();
            co_await Seconds(60);
        }
    }

    void Redraw() override {
        const bool ownsThisCard = OwnsCard(vipMemberType);
        const bool hasClaimedToday = ownsThisCard && !CanClaimDailyReward();
        btnBuy->SetActive(!ownsThisCard);
        btnClaim->SetActive(ownsThisCard);
        activeTag->SetActive(ownsThisCard);
        btnClaim->GetComponent<Box>()->Grey = hasClaimedToday;
        dailyLayout->GetComponent<Box>()->Grey = hasClaimedToday;
        ShowMarksOfOwnedCards();
        ShowRemainingDays();
    }

    void ShowMarksOfOwnedCards() {
        ownsNormal->SetActive(OwnsCard(VipMemberType::Normal));
        ownsPremium->SetActive(OwnsCard(VipMemberType::Premium));
    }

    void ShowRemainingDays() {
        constexpr int hoursPerDay = 24;
        const TimeSpan timeLeft = monthlyCards.GetCardEndTime(vipMemberType) - UnbiasedTime::UtcNow();
        const int daysIncludingCurrent = int(std::ceil(timeLeft.TotalHours() / hoursPerDay));
        const int remainingDays = std::max(0, daysIncludingCurrent - 1);  // 0 on the last day
        if (remainingDays == 0) txtDays->SetTerm("MonthCard/Last day");
        else txtDays->SetText(FormatGoalText("{0} Days", uint64_t(remainingDays)));  // also knows the singular, "1 day"
    }
};
COMPONENT(VipMemberItem);
}  // namespace
