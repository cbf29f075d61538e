#pragma once
#include <optional>
#include <string>

// The course of one level. The script command `measure run` prints one line for each level.
struct LevelReport {
    int Level = 0;
    bool HasBoss = false;
    bool IsCleared = false;
    double Seconds = 0;  // duration of the fight
    int Kills = 0;
    double MeanAlive = 0;
    int PeakAlive = 0;
    double MeanNearEnemies = 0;  // average number of enemies close to the hero
    double HeldSeconds = 0;      // time for which the boss was frozen or stunned
    int HeroLevel = 0;           // at the end of the level
    int Deaths = 0;
    int MinHealth = 100;  // in percent
    // Processor time in milliseconds: average step, 99.9th percentile, slowest step, and median frame.
    double MeanStep = 0, StepPercentile999 = 0, SlowestStep = 0, MedianFrame = 0;

    // The heading above the lines.
    static const char* const HeaderLine;
    std::string ToLine() const;
    // Returns nullopt if the text is not a line from ToLine().
    static std::optional<LevelReport> Parse(const std::string& line);
};
