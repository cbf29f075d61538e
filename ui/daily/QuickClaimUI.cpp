// The quick claim panel. It grants the idle rewards of four hours at once. The player pays with diamonds or watches an
// ad, and each of these payment methods has a daily limit.
#include "ui/daily/QuickClaimUI.h"

#include "engine/base/Format.h"
#include "engine/screen/Box.h"
#include "engine/screen/Button.h"
#include "panels/rewards/Pay.h"
#include "panels/rewards/Rewards.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/player/User.h"

COMPONENT(QuickClaimUI, UIBackableView);

namespace {
std::vector<LootData> GetRewards() {
    return Save::IdleReward.GetRewardForMinutes(IdleRewardEntity::MinutesPerQuickClaim);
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

void ShowRemainingClaims(PaymentMethod paymentMethod, Text& claimCount, Object& button) {
    const int remainingClaims = Save::IdleReward.GetRemainingClaims(paymentMethod);
    const int dailyLimit = Base::IdleRewardQuick[paymentMethod].DailyLeft;
    claimCount.SetText(Format("{0} / {1}", remainingClaims, dailyLimit));
    button.GetComponent<Box>()->Grey = remainingClaims < 1;
    button.GetComponent<Button>()->Interactable = remainingClaims > 0;
}
}  // namespace

void QuickClaimUI::Show() {
    UIBackableView::Show();
    Redraw();
}

void QuickClaimUI::Redraw() {
    constexpr int minutesPerHour = 60;
    // The text uses the duration in the table. The content check makes sure that this is what the player receives.
    const int displayedHours = Base::IdleReward[Save::User.LastComplete()].QuickClaimTime / minutesPerHour;
    Description().SetTerm("QUICK_CLAIM_DESCRIPTIME", {Value(displayedHours)});
    UIRewardItem::ReplaceIcons(GetRewards(), RewardIcons());
    txtPrice->SetText(std::to_string(GetPrice().Value));
    ShowRemainingClaims(PaymentMethod::Diamond, RemainingDiamondClaims(), DiamondButton());
    ShowRemainingClaims(PaymentMethod::Ads, RemainingAdClaims(), AdButton());
}

void QuickClaimUI::ClaimForDiamonds() {
    if (!CanClaim(PaymentMethod::Diamond)) return;
    const bool isPaid = Pay(GetPrice());
    if (!isPaid) return;
    Hide();
    Claim(PaymentMethod::Diamond);
}

void QuickClaimUI::ClaimForAd() {
    if (!CanClaim(PaymentMethod::Ads)) return;
    Rewards::ShowRewardedAd([panel = Ref<QuickClaimUI>(*this)] {  // the panel may have closed during the ad
        if (panel) panel->Hide();
        if (CanClaim(PaymentMethod::Ads)) Claim(PaymentMethod::Ads);
    });
}
