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
    auto resolvedRewards = grantRewards ? Utils::DetermineFinalRewards(rewards) : rewards;
    hiddenGains.push_back(CurrencyBar::ExcludeFromCounters(resolvedRewards));
    if (grantRewards) Utils::Loot(resolvedRewards, source);
    txtReward->SetActive(isGain);
    txtRevert->SetActive(!isGain);
    txtReason->Owner().SetActive(false);
    tap2ContinueBtn->SetActive(false);
    callBackHide = std::move(callback);
    if (!IsActive()) Show();
    Run(revealing, RevealRewards(resolvedRewards));
}

Routine UIReward::RevealRewards(std::vector<LootData> rewards) {
    RoutineHandle iconAnimation = lootContent->ShowRewards(rewards);
    // Counts all visible icons, including icons of a previous reward.
    sr->Owner().Scale = Vec{1, 1} * GetIconScale(lootContent->GetCount());
    co_await iconAnimation;
    tap2ContinueBtn->SetActive(true);
    // Keeps the button below the list if the list can be scrolled. Updates the position continuously, because the
    // window size can change.
    while (true) {
        bool canScroll = sr->GetMaxOffset() > 0;
        tap2ContinueBtn->GetComponent<Box>()->Top =
            canScroll ? Screens::FindVisibleBox(sr->Owner())->GetScreenBounds().MaxY() : 0;
        co_await NextStep();
    }
}

void UIReward::Hide() {
    revealing.Kill();
    hiddenGains.clear();
    lootContent->Clear();
    UIBackableView::Hide();
    if (auto call = std::exchange(callBackHide, nullptr)) call();
}

COMPONENT(UIReward, UIBackableView)
