// A monthly card, with its rewards and a button that buys it or claims the daily reward.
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
constexpr int MinutesPerHour = 60;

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

    void GetPurchase() { Checkout::StartPurchase(GetRow().Product); }

    void GetDailyReward() {
        if (!HasGift()) return;
        if (IsPremium()) Save::NewVipMember.GetDailyRewardPremium();
        else Save::NewVipMember.GetDailyRewardNormal();
        Rewards::GrantAndShow(GetRow().Daily_Reward, "VipMember Package");
    }

private:
    const VipMemberEntity& GetRow() const { return Base::NewVipMember[vipMemberType]; }
    bool IsPremium() const { return vipMemberType == VipMemberType::Premium; }
    bool IsOwned() const { return !cards.CanBuyCard(vipMemberType); }
    bool HasGift() const { return IsPremium() ? cards.CanClaimPremiumGift() : cards.CanClaimNormalGift(); }

    void OnEnable() override {
        UIRewardItem::ReplaceIcons(GetRow().Instant_Reward, *instantLayout);
        UIRewardItem::ReplaceIcons(GetRow().Daily_Reward, *dailyLayout);
        txtEnergy->SetTerm("MonthCard/Energy", {GetRow().PlusMaxEnergy});
        txtIdle->SetTerm("MonthCard/Idle", {GetRow().Max_Reward_Idle / MinutesPerHour});
        txtPrice->SetText(PurchaseService::FormatPriceBeforeDiscount(GetRow().Product));
        RunWhileActive(UpdateEveryMinute(), Segment::Real);
    }

    // Updates every minute, because the card can expire and a new day can start.
    Routine UpdateEveryMinute() {
        while (true) {
            Save::NewVipMember.Fix();
            Redraw();
            co_await Seconds(60);
        }
    }

    void Redraw() override {
        btnBuy->SetActive(!IsOwned());
        btnClaim->SetActive(IsOwned());
        activeTag->SetActive(IsOwned());
        ownsNormal->SetActive(!cards.CanBuyCard(VipMemberType::Normal));
        ownsPremium->SetActive(!cards.CanBuyCard(VipMemberType::Premium));
        for (Object* dailyPart : {btnClaim, dailyLayout})
            dailyPart->GetComponent<Box>()->Grey = IsOwned() && !HasGift();
        // The day of the purchase counts as the first of the 30 days.
        DateTime end = cards.GetCardEndTime(vipMemberType).AddSeconds(-1);
        int days = std::max(0, (end - UnbiasedTime::UtcNow()).Days());
        if (days == 0) txtDays->SetTerm("MonthCard/Last day");
        else txtDays->SetText(FormatGoalText("{0} Days", uint64_t(days)));
    }

    const NewVipMemberSave& cards = Save::NewVipMember;
};
COMPONENT(VipMemberItem)
}  // namespace
