#pragma once
#include "engine/base/Hold.h"
#include "engine/screen/Scroll.h"
#include "panels/UIView.h"
#include "panels/rewards/RewardList.h"

// Shows what the player has just been given.
class UIReward : public UIBackableView {
public:
    Scroll* sr = nullptr;
    RewardList* lootContent = nullptr;
    Object *txtReward = nullptr, *txtRevert = nullptr;  // titles: of a gain, and of gear that was taken apart
    Text* txtReason = nullptr;                          // for what it comes, where nothing else tells
    Object* tap2ContinueBtn = nullptr;
    FIELDS_AFTER(UIBackableView, sr, lootContent, txtReward, txtRevert, txtReason, tap2ContinueBtn)

    // With `isLoot` it draws what the rewards leave open and gives them to the player: they are his before he sees
    // them. `source` is as in Utils::Loot. The callback runs once, when the pop-up has closed.
    virtual void ShowReward(const std::vector<LootData>& rewards, bool grantRewards, const std::string& source,
                            bool isGain = true, std::function<void()> callback = {});
    void Hide() override;

private:
    Routine RevealRewards(std::vector<LootData> rewards);

    std::vector<Hold> hiddenGains;  // no counter shows the money yet
    std::function<void()> callBackHide;
    RoutineHandle revealing;
};
