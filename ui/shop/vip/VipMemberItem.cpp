// A monthly card, with its rewards and a button that buys it or claims the daily reward. There is a normal and a
// premium card, and the player can own both.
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
NewVipMemberSave& cards = Save::NewVipMember;  // the player's monthly cards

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

    // Called when the player taps the price.
    void GetPurchase() { Checkout::StartPurchase(GetRow().Product); }

    // Called when the player claims the daily reward.
    void GetDailyReward() {
        if (!CanClaimDailyReward()) return;
        cards.MarkGiftAsClaimed(vipMemberType);
        Rewards::GrantAndShow(GetRow().Daily_Reward, "VipMember Package");
    }

private:
    const VipMemberEntity& GetRow() const { return Base::NewVipMember[vipMemberType]; }
    bool IsPremium() const { return vipMemberType == VipMemberType::Premium; }
    // Whether the player owns an active card of this type. The shop sells a card only to players who do not own it.
    static bool OwnsCard(VipMemberType cardType) { return !cards.CanBuyCard(cardType); }
    bool CanClaimDailyReward() const { return IsPremium() ? cards.CanClaimPremiumGift() : cards.CanClaimNormalGift(); }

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
            cards.Fix();  // removes an expired card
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
        // The displayed number excludes the current day, so a new card with 30 days shows 29. Without the subtracted
        // second, the card could show 30 right after the purchase.
        const DateTime lastMoment = cards.GetCardEndTime(vipMemberType).AddSeconds(-1);
        const int remainingDays = std::max(0, (lastMoment - UnbiasedTime::UtcNow()).Days());
        if (remainingDays == 0) txtDays->SetTerm("MonthCard/Last day");
        else txtDays->SetText(FormatGoalText("{0} Days", uint64_t(remainingDays)));  // knows the singular, "1 day"
    }
};
COMPONENT(VipMemberItem);
}  // namespace
