#pragma once
#include <optional>

#include "engine/base/DateTime.h"
#include "engine/screen/Text.h"

// A menu button that opens a panel. It is visible only while the panel can be used. Example of a line in a screen
// template:
//
//     btnGift   UIBaseButtonMainMenu SideButton opens=UIDailyGift pic=Menu/gift "Daily gift" UINotiDailyGift
class UIBaseButtonMainMenu : public Component {
public:
    std::string opens;        // panel that the button opens
    Object* clock = nullptr;  // shows the remaining time; only on buttons with a time limit
    Text* txtTime = nullptr;
    Object* content = nullptr;  // the notification dot; required for buttons in a row with ScrollArrows
    FIELDS(opens, clock, txtTime, content)
    ACTIONS(OnClicked)

    // Shows or hides the button, depending on whether its panel can be used.
    void CheckShowButton();
    virtual void OnClicked();

protected:
    virtual bool IsEnable() const { return true; }
    // Returns the remaining time, or nothing if there is no time limit.
    virtual std::optional<TimeSpan> GetRemainingTime() const { return {}; }
    virtual std::string FormatRemainingTime(TimeSpan remainingTime) const;
    // Called every second while the button is visible, before GetRemainingTime().
    virtual void OnSecondElapsed() {}
    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }

private:
    // Updates the remaining time every second. Hides the button when its panel can no longer be used.
    Routine UpdateEverySecond();
    void UpdateCountdown();
};
