#pragma once
#include <vector>

#include "app/workshop/campaign/LevelReport.h"

// A campaign battle that the autopilot plays in a separate process of the game.
struct CampaignTrial {
    int Zone = 0;
    int Hero = 0;  // HeroType of the hero, who is as strong as the typical hero
    int Seed = 1;
    int ZonesBehindTypicalHero = 0;  // makes the hero only as strong as a typical hero this many zones earlier
    bool WalksStraight = false;      // makes the hero walk in one direction while there are enemies
    bool HasItems = false;           // plays the variant with special items and without experience levels
    bool RendersFrames = false;      // renders some frames to measure their duration

    // Plays the run and returns a report for each level reached. Returns an empty list if the game failed. In this
    // case, the game has printed an error.
    std::vector<LevelReport> Run() const;
};
