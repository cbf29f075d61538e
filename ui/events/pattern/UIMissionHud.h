#pragma once
#include "engine/screen/ProgressBar.h"
#include "engine/screen/Text.h"
#include "panels/rewards/UIRewardItem.h"
#include "ui/events/pattern/EventPart.h"

// The next step of an event's pass in small: how far it is, and what waits there. For main and end screens.
class UIMissionHud : public EventPart<> {
public:
    Text *txtMission = nullptr, *txtProgress = nullptr;
    ProgressBar* pgb = nullptr;
    Object* lootContent = nullptr;
    bool showsPremium = false;  // the step's first premium reward in place of the free one
    bool notesStep = true;      // in the record; not where the screen has yet to report the steps that are new
    FIELDS(txtMission, txtProgress, pgb, lootContent, showsPremium, notesStep)

    // Shows the pass as it stood with so much collected, and from then on only what it is told.
    void ShowProgressAt(int total);
    // Shows the reward of that step, of the last one for any beyond it, and leaves the rest as it is.
    void Set(int step);

protected:
    void Redraw() override;

private:
    std::optional<int> fixedTotal;
};
