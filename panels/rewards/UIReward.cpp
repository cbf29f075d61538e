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

void UIReward::GrantAndShow(const std::vector<LootData>& rewards, const std::string& source,
                            const RewardPresentation& presentation) {
    const std::vector<LootData> drawnRewards = Utils::RollRewardsWithoutDuplicates(rewards);
    hiddenRewards.push_back(UnseenCurrency::Hide(drawnRewards));  // before the player receives them
    Utils::Loot(drawnRewards, source);
    Open(drawnRewards, presentation);
}

void UIReward::ShowReceivedRewards(const std::vector<LootData>& rewards, const RewardPresentation& presentation) {
    hiddenRewards.push_back(UnseenCurrency::Hide(rewards));
    Open(rewards, presentation);
}

// If the pop-up is already open, adds the rewards to the visible ones.
void UIReward::Open(const std::vector<LootData>& rewards, const RewardPresentation& presentation) {
    txtReward->SetActive(!presentation.IsRefund);
    txtRevert->SetActive(presentation.IsRefund);
    txtReason->Owner().SetActive(false);  // Rewards::Show() can add a reason afterwards
    tap2ContinueBtn->SetActive(false);    // until all rewards are revealed
    callBackHide = presentation.OnClosed;
    if (!IsActive()) Show();
    Run(revealing, RevealRewards(rewards));
}

Routine UIReward::RevealRewards(std::vector<LootData> rewards) {
    RoutineHandle iconAnimation = lootContent->ShowRewards(rewards);
    sr->Owner().Scale = Vec{1, 1} * GetIconScale(lootContent->GetCount());
    co_await iconAnimation;
    tap2ContinueBtn->SetActive(true);
}

// Places the button in each step, because the player can resize the window at any time. In a small window, the icons
// can be scrolled, and the button is below them.
void UIReward::LateUpdate() {
    if (!IsActive() || !tap2ContinueBtn->IsSelfActive()) return;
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
