#pragma once

// Destinations of the Go button of a quest or mission.
enum class MenuScreen {
    None,            // there is no Go button
    PreviousScreen,  // the screen below the panel with the mission
    CurrentTab,      // the tab of the menu below all panels of the event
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

// Opens a screen of the menu. The caller must close its own panel first. Does nothing if closing this panel has already
// revealed the screen, for example with MenuScreen::PreviousScreen.
void OpenMenuScreen(MenuScreen screen);

// Remembers a screen that the menu opens after the battle, as soon as no panel is open.
void SetScreenAfterBattle(MenuScreen screen);
bool HasScreenAfterBattle();
void OpenScreenAfterBattle();
