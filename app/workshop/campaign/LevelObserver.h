#pragma once
#include <vector>

#include "app/workshop/campaign/LevelReport.h"

// Simulates the current level and collects its statistics.
class LevelObserver {
public:
    LevelObserver();
    // Whether a run has ended since the program started.
    static bool IsRunOver();
    bool IsLevelOver() const;
    void SimulateStep();
    // Returns the values that were collected during the steps, and adds those that need the whole level.
    LevelReport CreateReport() const;

private:
    void RenderFrame();
    void ObserveEnemies();
    void ObserveHero();

    LevelReport report;
    const int clearedLevelsBefore;
    const long deathsBefore;
    std::vector<double> stepTimes, frameTimes;              // in milliseconds
    double totalEnemyCount = 0, totalNearbyEnemyCount = 0;  // summed up over all steps
};
