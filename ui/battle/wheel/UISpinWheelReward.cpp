#include "ui/battle/wheel/UISpinWheelReward.h"

#include "battle/campaign/MainGameManager.h"
#include "battle/campaign/Zone.h"
#include "engine/base/Time.h"
#include "engine/screen/Fill.h"
#include "engine/sound/Sound.h"
#include "engine/world/Tween.h"

void UISpinWheelReward::SetRewards(std::vector<SpinData> won, std::function<void()> whenClosed) {
    prizes = std::move(won);
    closed = std::move(whenClosed);
    tapToContinueBtn->SetActive(false);
    Fill(*cards, *rewardItemPrefab, prizes, [](UISpinPrize& card, const SpinData& prize) {
        card.Init(prize);
        card.Owner().Scale = {};
    });
}

void UISpinWheelReward::ScaleMotionItem(int card) {
    Sound::Play("LuckyWheel/lucky-wheel-appear-reward");
    ScaleTo(*cards->Children()[card], {1, 1}, {.3f, Ease::OutBack});
}

void UISpinWheelReward::ContinueOnClicked() {
    Hide();
    for (const SpinData& prize : prizes)
        if (prize.lootData.Type == LootType::ExpBonusVIP) Player::S()->ForceLevelUp(int(prize.lootData.Number()));
    if (closed) closed();
    MainGameManager::S()->GoOn();
    Run(WaitForEndLevelRemain());
}

Routine UISpinWheelReward::WaitForEndLevelRemain() {
    co_await Until([] { return Player::S()->GetRemainingLevelUp() == 0 && !Time::Stopped(); });
    Zone::S()->NextSpawn();
    On::ShowCwSuccess.Post();
}

COMPONENT(UISpinWheelReward, UIView)
