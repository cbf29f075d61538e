#pragma once

// Destinations of the Go button of a quest or mission.
enum class Destination {
    None,            // there is no Go button
    ClosePanel,      // only closes the panel with the mission
    CloseAllPanels,  // only closes all panels of the event, including its main screen
    Battle,          // the Battle tab, which shows the next zone
    Play,            // the Battle tab, with a hand that points at the Play button
    Hero,
    HeroUpgrade,  // all heroes, with a hand that points at the upgrade button
    Artifacts,
    Shop,
    Chests,
    SilverChest,  // the chests, with a hand that points at the silver chest
    RoyalChest,
    Banner,
    Arena,
    Events,
    Main,  // the main page of the event
};

// Opens a screen of the menu. The caller has to close its own panel first.
void OpenDestination(Destination destination);
