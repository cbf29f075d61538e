#include "modes/shared/freeforall/UIPlaceReward.h"

#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "engine/sound/Sound.h"
#include "modes/shared/SideBattle.h"
#include "modes/shared/freeforall/PlaceMedal.h"
#include "panels/dialogs/Tell.h"
#include "panels/rewards/UIRewardItem.h"
#include "save/Loot.h"
#include "services/ads/AdsManager.h"

COMPONENT(UIPlaceReward, UIBackableView)

namespace {
// He has them once already.
void MakeItSoMany(int times, const std::vector<LootData>& rewards, const std::string& source) {
    while (--times > 0) Utils::Loot(rewards, source);
}
}  // namespace

std::string UIPlaceReward::ClaimText(int times) { return Format("{0} X{1}", Tr("Claim"), times); }

void UIPlaceReward::ShowPlace(int place, std::vector<LootData> rewards, int timesForAd) {
    if (IsActive) return;
    lootRewards = std::move(rewards);
    xValueAds = timesForAd;
    Show();
    std::string kind = std::to_string(std::min(place, PlaceMedal::Podium) + 1);
    iconRank->Set("IconRankPvp/khung_hang" + kind);
    txtRank->Set(std::to_string(place + 1));
    txtDes->SetTerm("EndGamePvP/Rank" + kind);
    effRank1->SetActive(place == 0);
    effRank2->SetActive(place == 1);
    txtXvalueAds->Set(ClaimText(xValueAds));
    UIRewardItem::ShowAll(lootRewards, *contentReward);
    UIRewardItem::SpringUp(*contentReward);
    Sound::Play(place < PlaceMedal::Podium ? "Win game" : "Lose");
    Run(OfferWayOut(), {}, Segment::Real);
}

Routine UIPlaceReward::OfferWayOut() {
    btnNoThank->SetActive(false);
    co_await Seconds(1);
    btnNoThank->SetActive(true);
}

// What was watched for is given, whatever has become of the panel.
void UIPlaceReward::OnClaimAds() {
    if (!IsOpen()) return;
    busy = true;
    auto answered = [me = Ref<UIPlaceReward>(this), rewards = lootRewards, times = xValueAds,
                     source = Source](bool isEarned) {
        if (isEarned) MakeItSoMany(times, rewards, source);
        if (!me) return;
        me->busy = false;
        if (isEarned) me->OnClickNoThank();
        else Tell("Ads unavailable");
    };
    AdsManager::ShowRewardedAd(answered, "R_RewardEndGamePvp");
}

void UIPlaceReward::Multiply(int times) {
    MakeItSoMany(times, lootRewards, Source);
    OnClickNoThank();
}

void UIPlaceReward::OnClickNoThank() {
    busy = true;
    SideBattle::S()->Leave();
}

bool UIPlaceReward::AndroidBackClick() {
    OnClickNoThank();
    return false;
}
