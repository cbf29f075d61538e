#pragma once
#include "engine/base/Hold.h"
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

    // Shows rewards. If `grantRewards` is true, also grants them to the player, and `source` names the feature that
    // grants them. `isGain` is false for refunds, which have a different title. `callback` runs once, after the pop-up
    // has closed.
    virtual void ShowReward(const std::vector<LootData>& rewards, bool grantRewards, const std::string& source,
                            bool isGain = true, std::function<void()> callback = {});
    // Grants rewards to the player and shows them. `source` names the feature that grants them.
    void GrantAndShow(const std::vector<LootData>& rewards, const std::string& source = "") {
        ShowReward(rewards, true, source);
    }
    // Shows rewards that the player has already received.
    void ShowReceivedRewards(const std::vector<LootData>& rewards) { ShowReward(rewards, false, ""); }
    void Hide() override;

private:
    void ResetContent(bool isGain);
    Routine RevealRewards(std::vector<LootData> rewards);
    void PlaceContinueButton();

    std::vector<Hold> hiddenGains;  // excludes the currencies from the counters until the pop-up closes
    std::function<void()> callBackHide;
    RoutineHandle revealing;
};
