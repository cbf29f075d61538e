#pragma once
#include "engine/screen/Scroll.h"
#include "engine/world/Template.h"
#include "panels/RecordView.h"
#include "panels/UIView.h"
#include "ui/events/rookie/UITabRookie.h"
#include "ui/quests/Goal.h"

// The board of a player's first days: missions for each day bring rewards and points, and the points fill a bar with
// more rewards. It closes when its time is up.
class UIRookie : public RecordView<UIBackableView>, public GoalList {
public:
    Text *txtPoint = nullptr, *txtTime = nullptr;
    Object* clock = nullptr;
    ProgressBar* imgProgress = nullptr;
    Box* container = nullptr;  // of the rewards for points; as long as the bar
    std::vector<UITabRookie*> tabs;
    Scroll* dsv = nullptr;
    Object* missions = nullptr;
    const Template *rewardPrb = nullptr, *itemPrb = nullptr;
    FIELDS_AFTER(UIBackableView, txtPoint, txtTime, clock, imgProgress, container, tabs, dsv, missions, rewardPrb,
                 itemPrb)

    // Opens on the day that was shown last.
    void Show() override;
    // Shows the missions of that day.
    void Active(int day);

    // A mission is known by its type.
    void Claim(int goalId) override;
    void OpenDestinationOf(int goalId) override;

protected:
    void OnWake() override;
    void Redraw() override;

private:
    void ShowMissions();
    void SetReward();
    Routine UpdateEverySecond();

    int selectedDay = 0;  // the day
};
