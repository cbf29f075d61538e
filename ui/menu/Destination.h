#pragma once

// Where the Go button of a quest or a mission leads.
enum class Destination {
    None,        // it has no such button
    ClosePanel,  // only out of its own panel
    Battle,      // the Battle tab, at the zone that is next
    Play,        // the same, with a hand on its button
    Hero,
    HeroUpgrade,  // all heroes, with a hand on the chosen one's upgrade
    Artifacts,
    Shop,
    Chests,
    SilverChest,  // the same, with a hand on this one
    RoyalChest,
    Banner,
    Arena,
    Events,  // the Events tab
    Main,    // the event's own main page
};

// Goes there from a panel that has closed itself.
void OpenDestination(Destination destination);
