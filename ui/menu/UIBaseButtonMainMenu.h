#pragma once
#include "engine/screen/Text.h"

// A button beside the zones. It is there only while its panel can be used.
//
//     btnGift   UIBaseButtonMainMenu SideButton opens=UIDailyGift pic=Menu/gift "Daily gift" UINotiDailyGift
class UIBaseButtonMainMenu : public Component {
public:
    std::string opens;  // the panel
    Text* label = nullptr;
    FIELDS(opens, label)
    ACTIONS(OnClicked)

    // Looks whether it has a place in the menu now.
    void CheckShowButton();
    virtual void OnClicked();

protected:
    virtual bool IsEnable() const { return true; }
    // What it says instead of its name, asked every second: what is left of its time.
    virtual std::string Tells() { return ""; }
    void OnEnable() override { RunWhileLive(KeepCurrent(), Segment::Real); }

private:
    // Renews its words and its dot every second, until it can no longer be used and goes.
    Routine KeepCurrent();
};
