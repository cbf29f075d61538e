#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "panels/rewards/UIRewardItem.h"

// Something to reach, and what it brings: a quest, or the next step of an achievement.
struct Goal {
    int Id = 0;
    std::string Text;
    uint64_t Current = 0, Target = 1;
    std::vector<LootData> Rewards;
    bool IsClaimed = false;
    bool HasDestination = false;  // a button leads to where it is done
    bool IsAchievement = false;   // its button is there from the start, grey

    bool CanClaim() const { return !IsClaimed && Current >= Target; }
};

// Words a goal of so many: a term with the number as {0}, or its twin that ends in "/1" where one needs other words.
std::string FormatGoalText(const std::string& term, uint64_t target);

// Shows one: how far it is, and its one button.
class UIGoal : public Component {
public:
    Text *txtDes = nullptr, *txtProgress = nullptr;
    ProgressBar* bar = nullptr;
    Object *rewards = nullptr, *btnGo = nullptr, *btnClaim = nullptr, *tick = nullptr, *done = nullptr;
    Object *btnNotYet = nullptr, *ready = nullptr;  // the grey button; the background of one that can be claimed
    FIELDS(txtDes, txtProgress, bar, rewards, btnGo, btnClaim, tick, done, btnNotYet, ready)
    ACTIONS(OnClickGo, OnClickClaim)

    void Set(const Goal& goal);
    void OnClickGo();
    void OnClickClaim();

private:
    int id = 0;
    bool canClaim = false;
};

// Whoever lists goals.
class GoalList {
public:
    virtual ~GoalList() = default;
    virtual void Claim(int goalId) = 0;
    virtual void OpenDestinationOf(int goalId) = 0;
};
