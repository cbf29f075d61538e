#pragma once
#include "engine/screen/Text.h"

// Shows the remaining time of a battle, and the final seconds in large numbers.
class UICDTimeHud : public Component {
public:
    Text* txtTime = nullptr;
    Text* txtFinal = nullptr;  // optional; shows the final seconds
    int FinalSeconds = 0;      // length of the final countdown in seconds; 0 = Tuning().FinalTime
    bool ShowsTimeUp = true;   // whether the final countdown ends with "Time's up!"; false = with 0
    FIELDS(txtTime, txtFinal, FinalSeconds, ShowsTimeUp)

protected:
    void LateUpdate() override;

private:
    // Whether the final countdown is visible.
    bool IsFinalCountdownVisible() const;
    void ShowFinalCountdown(int secondsLeft);

    int shownSeconds = -1;
};
