#pragma once
#include "engine/screen/Scroll.h"
#include "engine/world/Template.h"
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "ui/events/rookie/UITabRookie.h"
#include "ui/quests/Goal.h"

struct RookieMissionEntity;
struct RookieRewardEntity;
class UIRewardRookie;

// A board with missions for a player's first days. Missions grant rewards and points, and the points earn more rewards.
// The board closes when its time is over.
class UIRookie : public RecordView<UIBackableView>, public GoalList {
public:
    Text *txtPoint = nullptr, *txtTime = nullptr;  // collected points and remaining time
    Object* clock = nullptr;
    ProgressBar* imgProgress = nullptr;
    Box* container = nullptr;        // contains the rewards for points; as wide as the bar
    std::vector<UITabRookie*> tabs;  // one for each day
    Scroll* dsv = nullptr;           // scrolls `missions`
    Object* missions = nullptr;
    const Template *rewardPrb = nullptr, *itemPrb = nullptr;  // templates of a reward for points and of a mission
    FIELDS_AFTER(UIBackableView, txtPoint, txtTime, clock, imgProgress, container, tabs, dsv, missions, rewardPrb,
                 itemPrb)

    // Opens the board at the day that was selected last.
    void Show() override;
    // Shows the missions of a day, where 0 is the first day.
    void SelectDay(int day);
    void Active(int day) { SelectDay(day); }

    // Claims the reward of a mission of the selected day. Each day has only one mission of each type, so `goalId` is
    // the type of the mission.
    void ClaimGoalReward(int goalId) override;
    void OpenScreenForGoal(int goalId) override;

protected:
    void Redraw() override;

private:
    Scroll& MissionScroll() const { return *dsv; }
    const Template& MissionTemplate() const { return *itemPrb; }
    const Template& RewardTemplate() const { return *rewardPrb; }
    Box& RewardArea() const { return *container; }
    void GrantMissionReward(const RookieMissionEntity& mission);
    void ShowMissions();
    void ShowPointsAndRewards();
    enum class Side { Above, Below };
    struct PlacedReward {
        const RookieRewardEntity* Reward;
        Side SideOfBar;
    };
    static std::vector<PlacedReward> GetPlacedRewards();
    void PlaceReward(UIRewardRookie& rewardView, const RookieRewardEntity& reward, Side sideOfBar);
    Routine UpdateEverySecond();

    int selectedDay = 0;  // 0 = first day
};
