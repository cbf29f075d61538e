#pragma once
#include <vector>

#include "app/workshop/campaign/LevelReport.h"

// A run through a zone by the autopilot, in a separate process of the game.
struct Trial {
    int Zone = 0;
    int Hero = 0;  // a HeroType with the strength of the typical hero
    int Seed = 1;
    int ZonesBehind = 0;         // the hero is as strong as a typical hero this many zones earlier
    bool IsStraight = false;     // the hero always walks in the same direction
    bool HasItems = false;       // plays the variant with special items and without experience
    bool RendersFrames = false;  // renders some frames to measure their duration

    // Plays the run and returns the levels reached. The list is empty if the game failed, which has then printed an
    // error.
    std::vector<LevelReport> Run() const;
};
