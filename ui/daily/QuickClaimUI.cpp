// The quick claim panel. It grants the idle rewards of several hours at once, for diamonds (also called gems) or for
// watching an ad. Each payment method has a daily limit.
#include "content/store/IdleReward.h"
#include "engine/base/Format.h"
#include "engine/screen/Box.h"
#include "engine/screen/Button.h"
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/player/User.h"
#include "save/store/IdleReward.h"

namespace {
std::vector<LootData> GetRewards() {
    constexpr int rewardedMinutes = 240;
    return Save::IdleReward.GetRewardForMinutes(rewardedMinutes);
}

// Uses one of today's claims. Returns false if there are no rewards or if the daily limit is reached.
bool UseClaim(PaymentMethod paymentMethod) {
    return !GetRewards().empty() && Save::IdleReward.UseDailyClaim(paymentMethod);
}

CurrencyData GetPrice() {
    return {CurrencyType::Diamond, uint64_t(Base::IdleRewardQuick[PaymentMethod::Diamond].Cost)};
}

class QuickClaimUI : public RecordView<UIBackableView> {
public:
    Object *quickClaimContent = nullptr, *quickClaimGemButton = nullptr, *quickClaimADSButton = nullptr;
    Text *txtQuickClaim = nullptr, *txtPrice = nullptr;
    Text *amountGemQuickClaim = nullptr, *amountADSQuickClaim = nullptr;
    FIELDS_AFTER(UIBackableView, quickClaimContent, quickClaimGemButton, quickClaimADSButton, txtQuickClaim, txtPrice,
                 amountGemQuickClaim, amountADSQuickClaim)
    ACTIONS(QuickClaimGem, QuickClaimADS)

    void Show() override {
        UIBackableView::Show();
        Redraw();
    }

    void QuickClaimGem() {
        if (!CanPay(GetPrice())) return;
        Hide();
        if (!UseClaim(PaymentMethod::Diamond)) return;
        Pay(GetPrice());
        Rewards::GrantAndShow(GetRewards(), "Idle Reward");
    }
    void QuickClaimADS() {
        Rewards::ShowRewardedAd([panel = Ref<QuickClaimUI>(*this)] {  // the panel may have closed during the ad
            if (panel) panel->Hide();
            if (UseClaim(PaymentMethod::Ads)) Rewards::GrantAndShow(GetRewards(), "Idle Reward");
        });
    }

private:
    void Redraw() override {
        constexpr int minutesPerHour = 60;
        const int displayedHours = Base::IdleReward[Save::User.LastComplete()].QuickClaimTime / minutesPerHour;
        txtQuickClaim->SetTerm("QUICK_CLAIM_DESCRIPTIME", {Value(displayedHours)});
        UIRewardItem::ReplaceIcons(GetRewards(), *quickClaimContent);
        txtPrice->SetText(std::to_string(GetPrice().Value));
        ShowRemainingUses(PaymentMethod::Diamond, *amountGemQuickClaim, *quickClaimGemButton);
        ShowRemainingUses(PaymentMethod::Ads, *amountADSQuickClaim, *quickClaimADSButton);
    }
    static void ShowRemainingUses(PaymentMethod paymentMethod, Text& amount, Object& button) {
        const int remainingUses = Save::IdleReward.GetRemainingClaims(paymentMethod);
        const int dailyLimit = Base::IdleRewardQuick[paymentMethod].DailyLeft;
        amount.SetText(Format("{0} / {1}", remainingUses, dailyLimit));
        button.GetComponent<Box>()->Grey = remainingUses < 1;
        button.GetComponent<Button>()->Interactable = remainingUses > 0;
    }
};
COMPONENT(QuickClaimUI, UIBackableView);
}  // namespace
