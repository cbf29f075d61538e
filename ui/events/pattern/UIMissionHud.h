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
    // Whether `lootContent` shows the step's first premium reward instead of its first free reward.
    bool showsPremium = false;
    // Only used with `showsPremium`: the first free reward, and a mark on the premium reward. The mark is visible until
    // the player has bought the premium rewards.
    Object *freeContent = nullptr, *premiumMark = nullptr;
    // Whether to save which step of the pass the player has reached. False on result screens, because the game reports
    // new steps to analytics after a battle, and treats only unsaved steps as new.
    bool notesStep = true;
    FIELDS(txtMission, txtProgress, pgb, lootContent, showsPremium, freeContent, premiumMark, notesStep)

    // Shows the progress for `totalPoints` points instead of the player's current points.
    void ShowProgressForPoints(int totalPoints);
    // Shows the reward of a step, or of the last step if `displayedStep` is too large.
    void Set(int displayedStep) { ShowRewardOfStep(displayedStep); }

protected:
    void Redraw() override;

private:
    void ShowProgress(const RewardTrack::PassProgress& passProgress);
    void ShowRewardOfStep(int step);

    std::optional<int> replacementPoints;  // shown instead of the player's current points
};
