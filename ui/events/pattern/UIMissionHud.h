#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "panels/rewards/UIRewardItem.h"
#include "ui/events/pattern/EventPart.h"

// Shows the next step of an event's pass, with its progress and reward. Used on main screens and result screens.
class UIMissionHud : public EventPart<> {
public:
    Text *txtMission = nullptr, *txtProgress = nullptr;
    ProgressBar* pgb = nullptr;
    Object* lootContent = nullptr;
    // Shows the first premium reward of the step instead of the free reward.
    bool showsPremium = false;
    // Whether to call RewardTrack::SaveProgress(). False on result screens, because the player can still multiply the
    // rewards there. Analytics then compares the new progress with the saved progress.
    bool notesStep = true;
    FIELDS(txtMission, txtProgress, pgb, lootContent, showsPremium, notesStep)

    // Shows the progress for `totalPoints` points instead of the player's current points.
    void ShowProgressForPoints(int totalPoints);
    // Shows the reward of a step, or of the last step if `step` is too large.
    void Set(int step);

protected:
    void Redraw() override;

private:
    std::optional<int> fixedTotal;
};
