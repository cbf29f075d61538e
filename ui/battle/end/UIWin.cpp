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
std::string FormatClaimText(int factor) {
    return Tr("Claim") + Format(" <size=74><color=#B6FF7A>X{0}</color></size>", factor);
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
    Run(RevealRewards(), {}, Segment::Real);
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
    if (!IsActive() || std::exchange(isBusy, true)) return;
    AdsManager::ShowRewardedAd(
        [panel = Ref<UIWin>(this), rewards = rewards](bool isEarned) {
            int factor = Tuning().XvalueAdsNormal;
            if (isEarned) RunRewards::GrantRewards(rewards, factor - 1);
            if (!panel || !panel->IsActive()) return;
            if (isEarned) {
                panel->Run(panel->MultiplyRewardsAndLeave(factor), {}, Segment::Real);
            } else {
                panel->isBusy = false;
                ShowToast("Ads unavailable");
            }
        },
        "R_Win");
}

void UIWin::OnClaimDiamond() {
    if (!IsActive() || isBusy) return;
    if (!Pay({CurrencyType::Diamond, Tuning().ClaimDiamondNormal})) return;
    isBusy = true;
    int factor = Tuning().XvalueDiamondNormal;
    RunRewards::GrantRewards(rewards, factor - 1);
    Run(MultiplyRewardsAndLeave(factor), {}, Segment::Real);
}

Routine UIWin::MultiplyRewardsAndLeave(int rewardMultiplier) {
    // Waits until the currency counters are visible, because the rewards fly into them.
    co_await Until([this] { return wallet->IsSelfActive(); });
    lootContent->MultiplyRewards(rewardMultiplier);
    co_await Until([this] {
        return std::ranges::none_of(wallet->FindComponentsInChildren<CurrencyBar>(), &CurrencyBar::IsAnimatingGain);
    });
    co_await Seconds(.7);  // time to read the new amounts
    Hide();
}

void UIWin::Hide() {
    if (!IsActive()) return;
    UIBackableView::Hide();
    MainGameScene::GetCurrent()->GoToMenu();
}

COMPONENT(UIWin, UIBackableView)
