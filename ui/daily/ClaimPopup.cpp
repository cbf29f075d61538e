#include "engine/base/Format.h"
#include "engine/world/World.h"
#include "panels/rewards/Rewards.h"
#include "save/Tuning.h"
#include "save/player/DailyLimits.h"
#include "ui/daily/UIIdleReward.h"

namespace {
// Offers to double the idle rewards if the player watches an ad.
class ClaimPopup : public UIBackableView {
public:
    Object* claimContent = nullptr;
    Text* amountGetDouble = nullptr;  // how often the player can still double the rewards today
    FIELDS_AFTER(UIBackableView, claimContent, amountGetDouble)
    ACTIONS(GetDoubleIdeReward, NoThanksAndGetIdleReward)

    void Show() override {
        const int remainingClaims = Save::QuickClaimDouble.GetRemainingClaims(PaymentMethod::Ads);
        amountGetDouble->SetText(Format("{0} / {1}", remainingClaims, Tuning().ADS_DOUBLEIDLEREWARD));
        UIBackableView::Show();
        rewards.Reset();
        RunWhileOpen(UpdateRewards());
    }
    void GetDoubleIdeReward() {
        Rewards::ShowRewardedAd([popup = Ref<ClaimPopup>(*this)] {  // the pop-up may have closed during the ad
            if (popup) popup->CloseIdleRewardPanels();
            ClaimAccumulatedRewards(/*shouldDouble=*/true);
        });
    }
    void NoThanksAndGetIdleReward() {
        CloseIdleRewardPanels();
        ClaimAccumulatedRewards(/*shouldDouble=*/false);
    }

private:
    // Updates the icons every second, because rewards continue to accumulate until the player claims them.
    Routine UpdateRewards() {
        for (;; co_await Seconds(1)) rewards.Show(*claimContent);
    }
    void CloseIdleRewardPanels() {
        Hide();
        if (auto* idleRewardPanel = World::Find<UIIdleReward>()) idleRewardPanel->Hide();
    }

    AccumulatedRewards rewards;
};
COMPONENT(ClaimPopup, UIBackableView);
}  // namespace
