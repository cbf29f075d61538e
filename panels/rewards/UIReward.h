#pragma once
#include "engine/base/ScopedHold.h"
#include "engine/screen/Scroll.h"
#include "panels/UIView.h"
#include "panels/rewards/RewardList.h"

// A pop-up that shows new rewards.
class UIReward : public UIBackableView {
public:
    Scroll* sr = nullptr;
    RewardList* lootContent = nullptr;
    Object *txtReward = nullptr, *txtRevert = nullptr;  // titles for received rewards and for refunds
    Text* txtReason = nullptr;                          // optional explanation of the reward
    Object* tap2ContinueBtn = nullptr;
    FIELDS_AFTER(UIBackableView, sr, lootContent, txtReward, txtRevert, txtReason, tap2ContinueBtn)

    // Grants rewards to the player and shows them. `source` names the feature that grants them.
    void GrantAndShow(const std::vector<LootData>& rewards, const std::string& source = "");
    // Shows rewards that the player has already received.
    void ShowReceivedRewards(const std::vector<LootData>& rewards);
    // Calls one of the functions above. If `showsRewardTitle` is false, shows the title for refunds. `onClosed` runs
    // once, after the pop-up has closed.
    virtual void ShowReward(const std::vector<LootData>& rewards, bool shouldGrant, const std::string& source,
                            bool showsRewardTitle = true, std::function<void()> onClosed = {});
    void Hide() override;

private:
    void Open(const std::vector<LootData>& rewards);
    void ShowRewardOrRefundTitle(bool isReward);
    Routine RevealRewards(std::vector<LootData> rewards);
    void PlaceContinueButton();

    std::vector<ScopedHold> hiddenRewards;  // exclude the rewards from all counters until the pop-up closes
    std::function<void()> callBackHide;
    RoutineHandle revealing;
};
