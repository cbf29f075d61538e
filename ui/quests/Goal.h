#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "panels/rewards/UIRewardItem.h"

// A task with a reward, such as a quest, a mission or the next step of an achievement.
struct Goal {
    int Id = 0;
    std::string Text;
    uint64_t Current = 0, Target = 1;
    std::vector<LootData> Rewards;
    bool IsClaimed = false;
    bool HasDestination = false;            // whether to show a Go button, which opens the right screen for this task
    bool ShowsDisabledClaimButton = false;  // whether to show a grey Claim button until the goal is reached

    bool CanClaim() const { return !IsClaimed && Current >= Target; }
};

// Returns the translated text of a goal and replaces {0} with the target. If the target is 1, uses the translation key
// with the suffix "/1" if it exists.
std::string FormatGoalText(const std::string& translationKey, uint64_t target);

// A row with a goal, its progress and a button.
class UIGoal : public Component {
public:
    Text *txtDes = nullptr, *txtProgress = nullptr;
    ProgressBar* bar = nullptr;
    Object *rewards = nullptr, *btnGo = nullptr, *btnClaim = nullptr;
    Object* btnNotYet = nullptr;              // the grey Claim button
    Object* ready = nullptr;                  // background of a goal that can be claimed
    Object *done = nullptr, *tick = nullptr;  // background and check mark of a claimed goal
    FIELDS(txtDes, txtProgress, bar, rewards, btnGo, btnClaim, tick, done, btnNotYet, ready)
    ACTIONS(OnClickGo, OnClickClaim)

    void ShowGoal(const Goal& goal);
    void OnClickGo();
    void OnClickClaim();

private:
    void ShowProgress(const Goal& goal);
    void ShowBackground(const Goal& goal);
    void ShowButton(const Goal& goal);

    int id = 0;
    bool canClaim = false;
};

// Interface for components that list goals.
class GoalList {
public:
    virtual ~GoalList() = default;
    virtual void ClaimGoalReward(int goalId) = 0;
    virtual void OpenScreenForGoal(int goalId) = 0;
};
