// The pop-up that shows received rewards. The player already owns the rewards when it opens.
#include "panels/rewards/UIReward.h"

#include "engine/screen/Screen.h"
#include "panels/rewards/CurrencyBar.h"
#include "save/Loot.h"

namespace {
// Returns the scale of the reward icons. The fewer icons there are, the larger they are.
float GetIconScale(size_t iconCount) {
    if (iconCount <= 3) return 1.5f;
    return iconCount <= 8 ? 1.15f : 1;
}
}  // namespace

void UIReward::ShowReward(const std::vector<LootData>& rewards, bool shouldGrant, const std::string& source,
                          bool showsRewardTitle, std::function<void()> onClosed) {
    const std::vector<LootData> finalRewards = shouldGrant ? Utils::RollRewardsWithoutDuplicates(rewards) : rewards;
    DelayCurrencyDisplay(finalRewards);
    if (shouldGrant) Utils::Loot(finalRewards, source);
    ShowRewardOrRefundTitle(showsRewardTitle);
    OpenAndReveal(finalRewards, std::move(onClosed));
}

// Excludes the rewards from the currency counters until the pop-up closes. Then icons fly into the counters, which
// count up to the new amounts.
void UIReward::DelayCurrencyDisplay(const std::vector<LootData>& rewards) {
    hiddenRewards.push_back(CurrencyBar::DelayDisplay(rewards));
}

void UIReward::ShowRewardOrRefundTitle(bool isReward) {
    txtReward->SetActive(isReward);
    txtRevert->SetActive(!isReward);
    txtReason->Owner().SetActive(false);
}

void UIReward::OpenAndReveal(const std::vector<LootData>& rewards, std::function<void()> onClosed) {
    tap2ContinueBtn->SetActive(false);  // until all rewards are revealed
    callBackHide = std::move(onClosed);
    if (!IsActive()) Show();
    Run(revealing, RevealRewards(rewards));
}

Routine UIReward::RevealRewards(std::vector<LootData> rewards) {
    RoutineHandle iconAnimation = lootContent->ShowRewards(rewards);
    const size_t iconCount = lootContent->GetCount();  // includes the icons of a previous reward
    sr->Owner().Scale = Vec{1, 1} * GetIconScale(iconCount);
    co_await iconAnimation;
    tap2ContinueBtn->SetActive(true);
    co_await KeepContinueButtonBelowIcons();
}

Routine UIReward::KeepContinueButtonBelowIcons() {
    while (IsActive()) {
        PlaceContinueButton();
        co_await NextStep();
    }
}

// Places the button below the icons if the window is so small that the icons can be scrolled.
void UIReward::PlaceContinueButton() {
    Box& buttonBox = *tap2ContinueBtn->GetComponent<Box>();
    const bool canScroll = sr->GetMaxOffset() > 0;
    if (canScroll) buttonBox.Top = Screens::FindVisibleUiBox(sr->Owner())->GetScreenBounds().MaxY();
    else buttonBox.Top = 0;
}

void UIReward::Hide() {
    revealing.Kill();
    hiddenRewards.clear();
    lootContent->FlyCurrenciesAndClearIcons();
    UIBackableView::Hide();
    auto callback = std::exchange(callBackHide, nullptr);  // the callback may show another reward
    if (callback) callback();
}

COMPONENT(UIReward, UIBackableView);
