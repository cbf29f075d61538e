#pragma once
#include "content/seasonal/Difficulty.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

struct EventRun;

// Lets the player choose the difficulty of a run, and shows the reward multiplier of each difficulty.
class UIEventSelectLevel : public UIBackableView {
public:
    Text *txtEasyValue = nullptr, *txtMediumValue = nullptr, *txtHardValue = nullptr;
    Object *prizeMedium = nullptr, *prizeHard = nullptr;  // additional prizes; nullptr if the event has none
    FIELDS_AFTER(UIBackableView, txtEasyValue, txtMediumValue, txtHardValue, prizeMedium, prizeHard)
    ACTIONS(OnSelectLevel)

    void Show() override;
    // Closes the panel and starts the run.
    void OnSelectLevel(Difficulty selectedDifficulty);

private:
    void ShowDropMultiplier(Text& label, Difficulty difficulty);
    const EventRun& GetRun() const;
};
