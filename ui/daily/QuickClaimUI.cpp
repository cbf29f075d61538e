// The quick claim panel. It grants the idle rewards of several hours at once, for diamonds (also called gems here) or
// for watching an ad. The number of uses per day is limited. BuyEnergyType is the kind of payment.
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
// Duration of the rewarded idle time. The table of idle rewards contains the same duration for display.
constexpr int RewardedMinutes = 240;

// Grants the rewards. Returns false without granting anything if there are no rewards or if the daily limit is reached.
bool Claim(BuyEnergyType payment) {
    auto rewards = Save::IdleReward.GetRewardForMinutes(RewardedMinutes);
    if (rewards.empty() || !Save::IdleReward.UseDailyClaim(payment)) return false;
    Rewards::GrantAndShow(rewards, "Idle Reward");
    return true;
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
        const int diamonds = Base::IdleRewardQuick[BuyEnergyType::Diamond].Cost;
        const CurrencyData price{CurrencyType::Diamond, uint64_t(diamonds)};
        if (!CanPay(price)) return;
        Hide();
        const bool isClaimed = Claim(BuyEnergyType::Diamond);
        if (isClaimed) Pay(price);  // last, so that the player does not pay if the daily limit is reached
    }
    void QuickClaimADS() {
        Rewards::ShowRewardedAd([panel = Ref<QuickClaimUI>(*this)] {
            if (panel) panel->Hide();
            Claim(BuyEnergyType::Ads);
        });
    }

private:
    void Redraw() override {
        constexpr int minutesPerHour = 60;
        const int displayedHours = Base::IdleReward[Save::User.LastComplete()].QuickClaimTime / minutesPerHour;
        txtQuickClaim->SetTerm("QUICK_CLAIM_DESCRIPTIME", {Value(displayedHours)});
        UIRewardItem::ReplaceIcons(Save::IdleReward.GetRewardForMinutes(RewardedMinutes), *quickClaimContent);
        txtPrice->SetText(std::to_string(Base::IdleRewardQuick[BuyEnergyType::Diamond].Cost));
        ShowRemainingUses(BuyEnergyType::Diamond, *amountGemQuickClaim, *quickClaimGemButton);
        ShowRemainingUses(BuyEnergyType::Ads, *amountADSQuickClaim, *quickClaimADSButton);
    }
    static void ShowRemainingUses(BuyEnergyType payment, Text& amount, Object& button) {
        const int remainingUses = Save::IdleReward.GetRemainingClaims(payment);
        const int dailyLimit = Base::IdleRewardQuick[payment].DailyLeft;
        amount.SetText(Format("{0} / {1}", remainingUses, dailyLimit));
        button.GetComponent<Box>()->Grey = remainingUses < 1;
        button.GetComponent<Button>()->Interactable = remainingUses > 0;
    }
};
COMPONENT(QuickClaimUI, UIBackableView);
}  // namespace
