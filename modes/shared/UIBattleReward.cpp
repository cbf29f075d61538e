#include "modes/shared/UIBattleReward.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "modes/shared/SideBattle.h"
#include "panels/dialogs/Tell.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "services/ads/AdsManager.h"

COMPONENT(UIBattleReward, UIBackableView)

namespace {
// He has them once already.
void MakeItSoMany(int times, const std::vector<LootData>& rewards, const std::string& source) {
    while (--times > 0) Utils::Loot(rewards, source);
}
}  // namespace

std::string UIBattleReward::ClaimText(int times) { return Format("{0} X{1}", Tr("Claim"), times); }

void UIBattleReward::ShowRewards(std::vector<LootData> rewards, int timesForAd) {
    lootRewards = std::move(rewards);
    xValueAds = timesForAd;
    Show();
    txtXvalueAds->SetText(ClaimText(xValueAds));
    UIRewardItem::ShowAll(lootRewards, *contentReward);
    UIRewardItem::SpringUp(*contentReward);
    Run(OfferWayOut(), {}, Segment::Real);
}

Routine UIBattleReward::OfferWayOut() {
    btnNoThank->SetActive(false);
    co_await Seconds(1);
    btnNoThank->SetActive(true);
}

// What was watched for is given, whatever has become of the panel.
void UIBattleReward::OnClaimAds() {
    if (!IsOpen()) return;
    busy = true;
    auto answered = [me = Ref<UIBattleReward>(this), rewards = lootRewards, times = xValueAds,
                     source = Source](bool isEarned) {
        if (isEarned) MakeItSoMany(times, rewards, source);
        if (!me) return;
        me->busy = false;
        if (isEarned) me->OnClickNoThank();
        else Tell("Ads unavailable");
    };
    AdsManager::ShowRewardedAd(answered, Placement);
}

void UIBattleReward::Multiply(int times) {
    MakeItSoMany(times, lootRewards, Source);
    OnClickNoThank();
}

void UIBattleReward::OnClickNoThank() {
    busy = true;
    SideBattle::S()->Leave();
}

bool UIBattleReward::AndroidBackClick() {
    OnClickNoThank();
    return false;
}
