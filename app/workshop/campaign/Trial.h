#pragma once
#include <vector>

#include "app/workshop/campaign/LevelReport.h"

// One run through a zone by the autopilot, in a game of its own.
struct Trial {
    int Zone = 0;
    int Hero = 0;  // who goes there: a HeroType, as strong as the usual one
    int Seed = 1;
    int ZonesBehind = 0;         // his hero is the usual one of so many zones earlier
    bool IsStraight = false;     // he holds one direction
    bool HasItems = false;       // the other variant: special items, and no experience
    bool RendersFrames = false;  // a picture now and then, for its time

    // Plays it. Returns the levels that he reached; nothing if the game failed, which it has then said.
    std::vector<LevelReport> Run() const;
};
