#include "ui/battle/end/UIWin.h"

#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "framework/Constant.h"
#include "framework/Events.h"
#include "framework/Texts.h"
#include "panels/dialogs/Tell.h"
#include "panels/rewards/Pay.h"
#include "save/Loot.h"
#include "save/MissionManager.h"
#include "save/RunLoot.h"
#include "save/Tuning.h"
#include "save/events/Christmas.h"
#include "save/events/Halloween.h"
#include "save/events/NewHero.h"
#include "save/run/Zone.h"
#include "save/store/PiggyBank.h"
#include "services/ads/AdsManager.h"
#include "services/analytics/FirebaseManager.h"
#include "ui/battle/MainGameScene.h"

namespace {

void Give(const std::vector<LootData>& rewards, int times) {
    while (times-- > 0) Utils::Loot(rewards, "");
    int halloweenSteps = Save::Halloween.TrackingHalloweenPassLevelUp(Tuning().PumpkinHaloweenPass);
    int christmasSteps = Save::Christmas.TrackingChristmasPassLevelUp(Tuning().Christmas_GiftBoxPass);
    FirebaseManager::OnHalloweenPassLevelUp(halloweenSteps);
    FirebaseManager::OnChristmasPassLevelUp(christmasSteps);
}

std::string Claim(int times) { return Tr("Claim") + Format("<size=74><color=#B6FF7A>X{0}</color></size>", times); }

// The free try of an event's hero is used up.
void NoteTry(int zone) {
    if (zone == Constant::ChristmasZoneId && Save::Christmas.ChristmasEnable) {
        Save::Christmas.TrySantaClaus = 0;
        Save::Christmas.Save();
    }
    if (zone == Constant::NewHeroModeZoneId && Save::NewHeroMode.NewHeroEnable) {
        Save::NewHeroMode.IsTriedFirstTimeInDay = true;
        Save::NewHeroMode.Save();
    }
}

}  // namespace

void UIWin::OnWake() { Listen(On::ShowWinGame, &UIWin::OnShowWinGame); }

void UIWin::OnShowWinGame(const ZoneData& run) {
    if (std::exchange(showed, true)) return;
    rewards = Utils::RunLoot(run, run.Level + 1);
    Give(rewards, 1);
    NoteTry(run.Zone);
    MissionManager::SaveDefeatEnemyMission();
    if (!Constant::IsEventZone(run.Zone)) Save::PiggyBank.PlusDiamondWin();

    txtZone->Set(MainGameScene::NameOfZone(run.Zone));
    txtXvalueAds->Set(Claim(Tuning().XvalueAdsNormal));
    txtXvalueDiamond->Set(Claim(Tuning().XvalueDiamondNormal));
    txtClaimDiamond->Set(MathExtension::Show(double(Tuning().ClaimDiamondNormal)));
    Sound::Play("Win game");
    Show();
    Run(Reveal());
}

Routine UIWin::Reveal() {
    wallet->SetActive(false);
    co_await lootContent->Show(rewards);
    wallet->SetActive(true);
    lootContent->Pour();
}

// What was watched for is given, whatever has become of the panel.
void UIWin::OnClaimAds() {
    if (!IsActive || std::exchange(busy, true)) return;
    AdsManager::ShowRewardedAd(
        [me = Ref<UIWin>(this), rewards = rewards](bool isEarned) {
            int times = Tuning().XvalueAdsNormal - 1;
            if (isEarned) Give(rewards, times);
            if (!me || !me->IsActive) return;
            if (isEarned) {
                me->Run(me->LeaveRicher(times));
            } else {
                me->busy = false;
                Tell("Ads unavailable");
            }
        },
        "R_Win");
}

void UIWin::OnClaimDiamond() {
    if (!IsActive || busy) return;
    if (!Pay({CurrencyType::Diamond, Tuning().ClaimDiamondNormal})) return;
    busy = true;
    int times = Tuning().XvalueDiamondNormal - 1;
    Give(rewards, times);
    Run(LeaveRicher(times));
}

Routine UIWin::LeaveRicher(int times) {
    lootContent->Pour(times);
    co_await Seconds(1.6);
    Hide();
}

void UIWin::Hide() {
    if (!IsActive) return;
    UIBackableView::Hide();
    MainGameScene::S()->Leave(GameStatus::Win);
}

COMPONENT(UIWin, UIBackableView)
