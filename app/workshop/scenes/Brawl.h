#pragma once

// A short battle in the scene `Brawl`, for tests and benchmarks.
struct BrawlSettings {
    int CardChoices = 2;  // how many times the player chooses a card at the start
    int Duration = 12;    // seconds
};
// Changes the settings of the next battle only.
void SetUpNextBrawl(const BrawlSettings& settings);
