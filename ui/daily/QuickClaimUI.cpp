// The quick claim panel. It grants the idle rewards of four hours at once, for diamonds ("Gem" in the names of the
// screen) or for watching an ad ("ADS"). Each payment method has a daily limit.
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
    constexpr int rewardedMinutes = 240;  // a fixed rule; `QuickClaimTime` in the table is only for the panel's text
    return Save::IdleReward.GetRewardForMinutes(rewardedMinutes);
}

bool CanClaim(PaymentMethod paymentMethod) {
    return Save::IdleReward.GetRemainingClaims(paymentMethod) > 0 && !GetRewards().empty();
}

// Grants the rewards, and counts the claim towards today's limit.
void Claim(PaymentMethod paymentMethod) {
    Save::IdleReward.UseDailyClaim(paymentMethod);
    Rewards::GrantAndShow(GetRewards(), "Idle Reward");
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
        if (!CanClaim(PaymentMethod::Diamond)) return;
        const bool isPaid = Pay(GetPrice());
        if (!isPaid) return;
        Hide();
        Claim(PaymentMethod::Diamond);
    }
    void QuickClaimADS() {
        if (!CanClaim(PaymentMethod::Ads)) return;
        Rewards::ShowRewardedAd([panel = Ref<QuickClaimUI>(*this)] {  // the panel may have closed during the ad
            if (panel) panel->Hide();
            if (CanClaim(PaymentMethod::Ads)) Claim(PaymentMethod::Ads);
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
