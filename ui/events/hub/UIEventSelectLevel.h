#pragma once
#include "content/seasonal/Difficulty.h"
#include "engine/screen/Text.h"
#include "panels/UIView.h"

// Asks how hard a run shall be, and says what each difficulty multiplies. It lies within its event's main screen.
class UIEventSelectLevel : public UIBackableView {
public:
    Text *txtEasyValue = nullptr, *txtMediumValue = nullptr, *txtHardValue = nullptr;
    Object *prizeMedium = nullptr, *prizeHard = nullptr;  // where a harder win brings one
    FIELDS_AFTER(UIBackableView, txtEasyValue, txtMediumValue, txtHardValue, prizeMedium, prizeHard)
    ACTIONS(OnSelectLevel)

    void Show() override;
    // Closes, and begins the run.
    void OnSelectLevel(Difficulty difficulty);
};
