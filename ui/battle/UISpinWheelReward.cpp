#include "ui/battle/UISpinWheelReward.h"

#include "battle/MainGameManager.h"
#include "battle/Zone.h"
#include "engine/Sound.h"
#include "engine/Time.h"
#include "engine/Tween.h"
#include "engine/screen/Fill.h"

void UISpinWheelReward::SetRewards(std::vector<SpinData> won, std::function<void()> whenClosed) {
    prizes = std::move(won);
    closed = std::move(whenClosed);
}

void UISpinWheelReward::Show() {
    UIView::Show();
    tapToContinueBtn->SetActive(false);
    Fill(*cards, *rewardItemPrefab, prizes, [](UISpinPrize& card, const SpinData& prize) { card.Init(prize); });
    Run(Reveal());
}

Routine UISpinWheelReward::Reveal() {
    for (auto& card : cards->Children()) card->Scale = {0, 0};
    for (size_t i = 0; i < prizes.size(); i++) {
        Sound::Play("LuckyWheel/lucky-wheel-appear-reward");
        ScaleTo(*cards->Children()[i], {1, 1}, {.3f, Ease::OutBack});
        co_await Seconds(.2);
    }
    co_await Seconds(.3);
    tapToContinueBtn->SetActive(true);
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
