#include "panels/rewards/UIReward.h"

#include "engine/screen/Screen.h"
#include "panels/rewards/CurrencyBar.h"
#include "save/Loot.h"

namespace {
// The fewer icons there are, the larger they are shown.
float ScaleFor(size_t icons) {
    if (icons <= 3) return 1.5f;
    return icons <= 8 ? 1.15f : 1;
}
}  // namespace

void UIReward::ShowReward(const std::vector<LootData>& rewards, bool grantRewards, const std::string& source,
                          bool isGain, std::function<void()> callback) {
    auto settled = grantRewards ? Utils::ResolveRewards(rewards) : rewards;
    hiddenGains.push_back(CurrencyBar::HideGains(settled));
    if (grantRewards) Utils::Loot(settled, source);
    txtReward->SetActive(isGain);
    txtRevert->SetActive(!isGain);
    txtReason->Owner().SetActive(false);
    tap2ContinueBtn->SetActive(false);
    callBackHide = std::move(callback);
    if (!IsActive()) Show();
    Run(revealing, RevealRewards(settled));
}

Routine UIReward::RevealRewards(std::vector<LootData> rewards) {
    RoutineHandle springing = lootContent->Show(rewards);
    sr->Owner().Scale = Vec{1, 1} * ScaleFor(lootContent->GetCount());  // those of a reward before may still be there
    co_await springing;
    tap2ContinueBtn->SetActive(true);
    // A list that is too long for the screen is left to the finger, whatever becomes of the window.
    for (;; co_await NextStep())
        tap2ContinueBtn->Get<Box>()->Top =
            sr->GetMaxOffset() > 0 ? Screens::FindVisibleBox(sr->Owner())->GetScreenBounds().MaxY() : 0;
}

void UIReward::Hide() {
    revealing.Kill();
    hiddenGains.clear();
    lootContent->Clear();
    UIBackableView::Hide();
    if (auto call = std::exchange(callBackHide, nullptr)) call();
}

COMPONENT(UIReward, UIBackableView)
