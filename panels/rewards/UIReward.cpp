#include "panels/rewards/UIReward.h"

#include "engine/screen/Screen.h"
#include "panels/rewards/CurrencyBar.h"
#include "save/Loot.h"

namespace {
// Returns the scale of the reward icons. Fewer icons are shown larger.
float GetIconScale(size_t iconCount) {
    if (iconCount <= 3) return 1.5f;
    return iconCount <= 8 ? 1.15f : 1;
}
}  // namespace

void UIReward::ShowReward(const std::vector<LootData>& rewards, bool grantRewards, const std::string& source,
                          bool isGain, std::function<void()> callback) {
    const std::vector<LootData> finalRewards = grantRewards ? Utils::DetermineFinalRewards(rewards) : rewards;
    hiddenGains.push_back(CurrencyBar::ExcludeFromCounters(finalRewards));
    if (grantRewards) Utils::Loot(finalRewards, source);
    ResetContent(isGain);
    callBackHide = std::move(callback);
    if (!IsActive()) Show();
    Run(revealing, RevealRewards(finalRewards));
}

void UIReward::ResetContent(bool isGain) {
    txtReward->SetActive(isGain);
    txtRevert->SetActive(!isGain);
    txtReason->Owner().SetActive(false);
    tap2ContinueBtn->SetActive(false);
}

Routine UIReward::RevealRewards(std::vector<LootData> rewards) {
    RoutineHandle iconAnimation = lootContent->ShowRewards(rewards);
    const size_t iconCount = lootContent->GetCount();  // includes the icons of a previous reward
    sr->Owner().Scale = Vec{1, 1} * GetIconScale(iconCount);
    co_await iconAnimation;
    tap2ContinueBtn->SetActive(true);
    while (true) {
        PlaceContinueButton();  // in every step, because the window size can change
        co_await NextStep();
    }
}

// Keeps the button below the list if the list can be scrolled.
void UIReward::PlaceContinueButton() {
    Box& buttonBox = *tap2ContinueBtn->GetComponent<Box>();
    const bool canScroll = sr->GetMaxOffset() > 0;
    if (canScroll) buttonBox.Top = Screens::FindVisibleBox(sr->Owner())->GetScreenBounds().MaxY();
    else buttonBox.Top = 0;
}

void UIReward::Hide() {
    revealing.Kill();
    hiddenGains.clear();
    lootContent->Clear();
    UIBackableView::Hide();
    auto callback = std::exchange(callBackHide, nullptr);  // the callback may show another reward
    if (callback) callback();
}

COMPONENT(UIReward, UIBackableView);
