// The pop-up that shows received rewards. The player already owns them, but the currency counters exclude them until
// the pop-up closes. Then icons fly into the counters, which count up to the new amounts.
#include "panels/rewards/UIReward.h"

#include "engine/screen/Screen.h"
#include "panels/rewards/UnseenCurrency.h"
#include "save/Loot.h"

namespace {
// Returns the scale of the reward icons. The fewer icons there are, the larger they are.
float GetIconScale(size_t iconCount) {
    if (iconCount <= 3) return 1.5f;
    return iconCount <= 8 ? 1.15f : 1;
}
}  // namespace

void UIReward::GrantAndShow(const std::vector<LootData>& rewards, const std::string& source) {
    const std::vector<LootData> drawnRewards = Utils::RollRewardsWithoutDuplicates(rewards);
    hiddenRewards.push_back(UnseenCurrency::Hide(drawnRewards));  // before the player receives them
    Utils::Loot(drawnRewards, source);
    Open(drawnRewards);
}

void UIReward::ShowReceivedRewards(const std::vector<LootData>& rewards) {
    hiddenRewards.push_back(UnseenCurrency::Hide(rewards));
    Open(rewards);
}

void UIReward::ShowReward(const std::vector<LootData>& rewards, bool shouldGrant, const std::string& source,
                          bool showsRewardTitle, std::function<void()> onClosed) {
    if (shouldGrant) GrantAndShow(rewards, source);
    else ShowReceivedRewards(rewards);
    ShowRewardOrRefundTitle(showsRewardTitle);
    callBackHide = std::move(onClosed);
}

void UIReward::Open(const std::vector<LootData>& rewards) {
    ShowRewardOrRefundTitle(/*isReward=*/true);
    tap2ContinueBtn->SetActive(false);  // until all rewards are revealed
    callBackHide = nullptr;
    if (!IsActive()) Show();
    Run(revealing, RevealRewards(rewards));
}

void UIReward::ShowRewardOrRefundTitle(bool isReward) {
    txtReward->SetActive(isReward);
    txtRevert->SetActive(!isReward);
    txtReason->Owner().SetActive(false);
}

Routine UIReward::RevealRewards(std::vector<LootData> rewards) {
    RoutineHandle iconAnimation = lootContent->ShowRewards(rewards);
    const size_t iconCount = lootContent->GetCount();  // includes the icons of a previous reward
    sr->Owner().Scale = Vec{1, 1} * GetIconScale(iconCount);
    co_await iconAnimation;
    tap2ContinueBtn->SetActive(true);
    for (; IsActive(); co_await NextStep()) PlaceContinueButton();  // the player can resize the window at any time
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
    lootContent->FlyCurrenciesToCounters();
    lootContent->ClearIcons();
    UIBackableView::Hide();
    auto callback = std::exchange(callBackHide, nullptr);  // the callback may show another reward
    if (callback) callback();
}

COMPONENT(UIReward, UIBackableView);
