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
std::string Claim(int times) { return Tr("Claim") + Format(" <size=74><color=#B6FF7A>X{0}</color></size>", times); }
}  // namespace

void UIWin::OnWake() { Listen(On::ShowWinGame, &UIWin::OnShowWinGame); }

void UIWin::OnShowWinGame(const RunResult& end) {
    rewards = end.Rewards;
    txtZone->SetText(MainGameScene::GetZoneName(end.Run.Zone));
    farewell->SetActive(end.Run.Zone == Constant::MaxZone - 1);
    txtXvalueAds->SetText(Claim(Tuning().XvalueAdsNormal));
    txtXvalueDiamond->SetText(Claim(Tuning().XvalueDiamondNormal));
    txtClaimDiamond->SetText(MathExtension::Show(double(Tuning().ClaimDiamondNormal)));
    Sound::Play("Win game");
    Show();
    Run(RevealRewards(), {}, Segment::Real);
}

Routine UIWin::RevealRewards() {
    wallet->SetActive(false);
    co_await lootContent->Show(rewards);
    wallet->SetActive(true);
    lootContent->SendMoneyToCounters();
}

// What was watched for is given, whatever has become of the panel.
void UIWin::OnClaimAds() {
    if (!IsActive() || std::exchange(isBusy, true)) return;
    AdsManager::ShowRewardedAd(
        [me = Ref<UIWin>(this), rewards = rewards](bool isEarned) {
            int times = Tuning().XvalueAdsNormal;
            if (isEarned) RunRewards::Grant(rewards, times - 1);
            if (!me || !me->IsActive()) return;
            if (isEarned) {
                me->Run(me->MultiplyRewardsAndLeave(times), {}, Segment::Real);
            } else {
                me->isBusy = false;
                ShowToast("Ads unavailable");
            }
        },
        "R_Win");
}

void UIWin::OnClaimDiamond() {
    if (!IsActive() || isBusy) return;
    if (!Pay({CurrencyType::Diamond, Tuning().ClaimDiamondNormal})) return;
    isBusy = true;
    int times = Tuning().XvalueDiamondNormal;
    RunRewards::Grant(rewards, times - 1);
    Run(MultiplyRewardsAndLeave(times), {}, Segment::Real);
}

Routine UIWin::MultiplyRewardsAndLeave(int factor) {
    co_await Until([this] { return wallet->IsSelfActive(); });  // there the money lands
    lootContent->Multiply(factor);
    co_await Until([this] {
        return std::ranges::none_of(wallet->FindAllInChildren<CurrencyBar>(), &CurrencyBar::IsAnimatingGain);
    });
    co_await Seconds(.7);  // to read it
    Hide();
}

void UIWin::Hide() {
    if (!IsActive()) return;
    UIBackableView::Hide();
    MainGameScene::S()->GoToMenu();
}

COMPONENT(UIWin, UIBackableView)
