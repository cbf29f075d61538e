#pragma once
#include "engine/screen/Text.h"

// A button beside the zones. It is there only while its panel can be used.
//
//     btnGift   UIBaseButtonMainMenu SideButton opens=UIDailyGift pic=Menu/gift "Daily gift" UINotiDailyGift
class UIBaseButtonMainMenu : public Component {
public:
    std::string opens;        // the panel
    Object* clock = nullptr;  // on buttons that will go again: what is left of their time
    Text* txtTime = nullptr;
    FIELDS(opens, clock, txtTime)
    ACTIONS(OnClicked)

    // Looks whether it has a place in the menu now.
    void CheckShowButton();
    virtual void OnClicked();

protected:
    virtual bool IsEnable() const { return true; }
    // What is left of its time. Empty: it stays.
    virtual std::string GetCountdownText() { return ""; }
    // Keeps up with the time: each second while it is there, before its countdown is read.
    virtual void OnSecond() {}
    void OnEnable() override { RunWhileActive(UpdateEverySecond(), Segment::Real); }

private:
    // Renews its time every second, until it can no longer be used and goes.
    Routine UpdateEverySecond();
    void UpdateCountdown();
};
