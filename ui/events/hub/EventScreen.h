#pragma once
#include "engine/screen/Text.h"
#include "ui/events/pattern/EventPanel.h"

// Asks how hard a run shall be, and says what each difficulty multiplies.
class UIEventSelectLevel : public UIBackableView {
public:
    Text *txtEasyValue = nullptr, *txtMediumValue = nullptr, *txtHardValue = nullptr;
    FIELDS_AFTER(UIBackableView, txtEasyValue, txtMediumValue, txtHardValue)
    ACTIONS(OnSelectLevel)

    void Show() override;
    void OnSelectLevel(Difficulty difficulty);
};

// The main screen of an event that is a battle: from here its runs begin.
class EventScreen : public EventPanel {
public:
    std::string season;  // the panel with its pass or its shop
    FIELDS_AFTER(EventPanel, season)
    ACTIONS(Play, GotoSeason)

    void Show() override;
    void Hide() override;

    // Leads to whatever comes before a run: more tickets, the choice of a difficulty, a lobby.
    void Play();
    // Pays the run and goes there, both in one write.
    void OnPlay(Difficulty difficulty);
    void GotoSeason();

protected:
    void OnWake() override;
};
