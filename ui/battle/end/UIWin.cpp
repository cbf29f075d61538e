#include "ui/battle/end/UIWin.h"

#include "battle/campaign/RunRewards.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/dialogs/ShowToast.h"
#include "panels/rewards/CurrencyBar.h"
#include "panels/rewards/Pay.h"
#include "save/Tuning.h"
#include "services/ads/AdsManager.h"
#include "ui/battle/MainGameScene.h"

namespace {
std::string FormatClaimText(int rewardMultiplier) {
    return Tr("Claim") + Format(" <size=74><color=#B6FF7A>X{0}</color></size>", rewardMultiplier);
}
}  // namespace

void UIWin::OnWake() { Listen(On::ShowWinGame, &UIWin::OnZoneCompleted); }

void UIWin::OnZoneCompleted(const RunResult& result) {
    rewards = result.Rewards;
    txtZone->SetText(MainGameScene::GetZoneName(result.Run.Zone));
    farewell->SetActive(result.Run.Zone == Constant::MaxZone - 1);
    txtXvalueAds->SetText(FormatClaimText(Tuning().XvalueAdsNormal));
    txtXvalueDiamond->SetText(FormatClaimText(Tuning().XvalueDiamondNormal));
    txtClaimDiamond->SetText(MathExtension::Show(double(Tuning().ClaimDiamondNormal)));
    Sound::Play("Win game");
    Show();
    Run(RevealRewards(), Segment::Real);
}

Routine UIWin::RevealRewards() {
    wallet->SetActive(false);
    co_await lootContent->ShowRewards(rewards);
    wallet->SetActive(true);
    lootContent->AnimateCurrenciesToCounters();
}

// Shows an ad and multiplies the rewards. The player receives the additional rewards even if the panel has closed
// during the ad.
void UIWin::OnClaimAds() {
    if (!IsActive() || isBusy) return;
    isBusy = true;
    auto onAdClosed = [panel = Ref<UIWin>(this), rewards = rewards](bool isRewardEarned) {
        const int rewardMultiplier = Tuning().XvalueAdsNormal;
        if (isRewardEarned) RunRewards::GrantRewards(rewards, rewardMultiplier - 1);
        if (!panel || !panel->IsActive()) return;
        if (isRewardEarned) panel->Run(panel->MultiplyRewardsAndLeave(rewardMultiplier), Segment::Real);
        else panel->OnAdUnavailable();
    };
    AdsManager::ShowRewardedAd(onAdClosed, "R_Win");
}

void UIWin::OnAdUnavailable() {
    isBusy = false;
    ShowToast("Ads unavailable");
}

void UIWin::OnClaimDiamond() {
    if (!IsActive() || isBusy) return;
    const CurrencyData price{CurrencyType::Diamond, Tuning().ClaimDiamondNormal};
    if (!Pay(price)) return;
    isBusy = true;
    const int rewardMultiplier = Tuning().XvalueDiamondNormal;
    RunRewards::GrantRewards(rewards, rewardMultiplier - 1);
    Run(MultiplyRewardsAndLeave(rewardMultiplier), Segment::Real);
}

Routine UIWin::MultiplyRewardsAndLeave(int rewardMultiplier) {
    constexpr double readingTime = .7;  // seconds
    // Waits until the currency counters are visible, because the rewards fly into them.
    co_await Until([this] { return wallet->IsSelfActive(); });
    lootContent->MultiplyRewards(rewardMultiplier);
    co_await Until([this] { return !IsAnyCounterAnimated(); });
    co_await Seconds(readingTime);
    Hide();
}

bool UIWin::IsAnyCounterAnimated() const {
    return std::ranges::any_of(wallet->FindComponentsInChildren<CurrencyBar>(), &CurrencyBar::IsAnimatingGain);
}

void UIWin::Hide() {
    if (!IsActive()) return;
    UIBackableView::Hide();
    MainGameScene::GetCurrent()->GoToMenu();
}

COMPONENT(UIWin, UIBackableView);
