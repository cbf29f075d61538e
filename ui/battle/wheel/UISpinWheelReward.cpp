#include "ui/battle/wheel/UISpinWheelReward.h"

#include "battle/campaign/LevelEnd.h"
#include "engine/screen/Fill.h"
#include "engine/sound/Sound.h"
#include "engine/world/Tween.h"

void UISpinWheelReward::SetRewards(const std::vector<SpinData>& prizes, std::function<void()> whenClosed) {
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
    if (closed) closed();
    LevelEnd::S()->GoOn();
}

COMPONENT(UISpinWheelReward, UIView)
