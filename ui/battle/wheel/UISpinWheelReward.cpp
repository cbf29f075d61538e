#include "ui/battle/wheel/UISpinWheelReward.h"

#include "engine/screen/FillRows.h"
#include "engine/sound/Sound.h"
#include "engine/world/Tween.h"

namespace {
// Returns the scale of the cards, which is larger if there are fewer cards.
float GetCardScale(size_t cardCount) {
    if (cardCount == 1) return 1.7f;
    return cardCount <= 3 ? 1.4f : 1;
}
}  // namespace

void UISpinWheelReward::SetRewards(const std::vector<SpinData>& prizes, std::function<void()> onClosed) {
    onClosedCallback = std::move(onClosed);
    tapToContinueBtn->SetActive(false);
    cards->Scale = Vec{1, 1} * GetCardScale(prizes.size());
    FillRows(*cards, *rewardItemPrefab, prizes, [](UISpinPrize& card, const SpinData& prize) {
        card.Init(prize);
        card.Owner().Scale = {};
    });
}

void UISpinWheelReward::RevealCard(int cardIndex) {
    Sound::Play("LuckyWheel/lucky-wheel-appear-reward");
    ScaleTo(*cards->Children()[cardIndex], {1, 1}, {.3f, Ease::OutBack});
}

void UISpinWheelReward::ContinueOnClicked() {
    Hide();
    if (onClosedCallback) onClosedCallback();
}

COMPONENT(UISpinWheelReward, UIView);
