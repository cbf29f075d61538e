// The panel after a completed zone. The player has already received the rewards when it opens, and can multiply them
// by watching an ad or paying diamonds.
#include "ui/battle/end/UIWin.h"

#include "battle/campaign/RunRewards.h"
#include "battle/fight/ResultFanfare.h"
#include "engine/device/Language.h"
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
    constexpr int multiplierSize = 78;  // pixels; larger than the word before it
    return Tr("Claim") + Format(" <size={0}>X{1}</size>", multiplierSize, rewardMultiplier);
}

void GrantAdditionalRewards(const std::vector<LootData>& rewards, int multiplier) {
    RunRewards::GrantRewards(rewards, multiplier - 1);  // the player has already received them once
}
}  // namespace

void UIWin::OnWake() { Listen(On::ShowWinGame, &UIWin::OnZoneCompleted); }

void UIWin::OnZoneCompleted(const RunResult& result) {
    const int zone = result.Run.Zone;
    const bool isLastZoneOfGame = zone == Constant::MaxZone - 1;
    rewards = result.Rewards;
    txtZone->SetText(MainGameScene::GetZoneName(zone));
    if (isLastZoneOfGame && result.IsFirstVictory) ShowFarewell();
    ShowOffers();
    PlayVictoryFanfare();
    Show();
    Run(RevealRewards(), Segment::Real);
}

void UIWin::ShowFarewell() {
    constexpr float remainingHeightForRewards = 300;  // pixels
    farewell->SetActive(true);
    lootContent->Area.Y = remainingHeightForRewards;
}

// Enlarges the hero if the rewards need only one row. Called once, because each battle has a new panel.
void UIWin::EnlargeHeroIfSpaceIsLeft() {
    constexpr size_t iconsPerRow = 5;
    constexpr float enlargement = 1.5f;
    const bool isSpaceLeft = lootContent->GetCount() <= iconsPerRow && !farewell->IsSelfActive();
    if (isSpaceLeft) winner->Size = winner->Size * enlargement;
}

// Shows by how much the player can multiply the rewards, and the price in diamonds.
void UIWin::ShowOffers() {
    const int multiplierForAd = Tuning().XvalueAdsNormal;
    const int multiplierForDiamonds = Tuning().XvalueDiamondNormal;
    const auto priceInDiamonds = double(Tuning().ClaimDiamondNormal);
    txtXvalueAds->SetText(FormatClaimText(multiplierForAd));
    txtXvalueDiamond->SetText(Tr("Claim") + Format(" X{0}", multiplierForDiamonds));
    txtClaimDiamond->SetText(MathExtension::Show(priceInDiamonds));
}

Routine UIWin::RevealRewards() {
    wallet->SetActive(false);
    const RoutineHandle revealing = lootContent->ShowRewards(rewards);
    EnlargeHeroIfSpaceIsLeft();
    co_await revealing;
    wallet->SetActive(true);
    lootContent->FlyCurrenciesToCounters();
}

// Shows an ad and multiplies the rewards. The player receives the additional rewards even if the panel has closed
// during the ad.
void UIWin::OnClaimAds() {
    if (!IsActive() || isBusy) return;
    isBusy = true;
    const int rewardMultiplier = Tuning().XvalueAdsNormal;
    auto onAdClosed = [panel = Ref<UIWin>(this), rewards = rewards, rewardMultiplier](bool isRewardEarned) {
        if (isRewardEarned) GrantAdditionalRewards(rewards, rewardMultiplier);
        if (panel && panel->IsActive()) panel->ContinueAfterAd(isRewardEarned, rewardMultiplier);
    };
    AdsManager::ShowRewardedAd(onAdClosed, "R_Win");
}

void UIWin::ContinueAfterAd(bool isRewardEarned, int rewardMultiplier) {
    if (isRewardEarned) {
        Run(ShowMultipliedRewardsAndLeave(rewardMultiplier), Segment::Real);
    } else {
        isBusy = false;
        ShowToast("Ads unavailable");
    }
}

void UIWin::OnClaimDiamond() {
    if (!IsActive() || isBusy) return;
    const CurrencyData price{CurrencyType::Diamond, Tuning().ClaimDiamondNormal};
    if (!Pay(price)) return;
    isBusy = true;
    const int rewardMultiplier = Tuning().XvalueDiamondNormal;
    GrantAdditionalRewards(rewards, rewardMultiplier);
    Run(ShowMultipliedRewardsAndLeave(rewardMultiplier), Segment::Real);
}

Routine UIWin::ShowMultipliedRewardsAndLeave(int rewardMultiplier) {
    constexpr double readingTime = .7;  // seconds
    // Waits until the currency counters are visible, because the rewards fly into them.
    co_await Until([this] { return wallet->IsSelfActive(); });
    lootContent->MultiplyRewards(rewardMultiplier);
    co_await Until([this] { return !IsAnyCounterAnimated(); });
    co_await Seconds(readingTime);
    Hide();
}

bool UIWin::IsAnyCounterAnimated() const {
    return std::ranges::any_of(wallet->FindComponentsInChildren<CurrencyBar>(), &CurrencyBar::HasFlyingIcons);
}

void UIWin::Hide() {
    if (!IsActive()) return;
    UIBackableView::Hide();
    MainGameScene::LoadMenu();
}

COMPONENT(UIWin, UIBackableView);
