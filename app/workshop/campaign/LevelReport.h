#pragma once
#include <optional>
#include <string>

// Statistics of one campaign level. The script command `measure run` prints a line for each level.
struct LevelReport {
    int Level = 0;
    bool HasBoss = false;
    bool IsCleared = false;
    double Seconds = 0;  // duration of the fight, in seconds
    int Kills = 0;
    double MeanEnemyCount = 0;
    int PeakEnemyCount = 0;
    double MeanNearbyEnemyCount = 0;  // average number of enemies close to the hero
    double BossDisabledSeconds = 0;   // number of seconds for which the boss was frozen or stunned
    int HeroLevel = 0;                // hero's experience level at the end
    int Deaths = 0;
    int MinHealth = 100;  // lowest health of the hero, in percent
    // Processor time of the steps, and duration of the median frame.
    double MeanStepMilliseconds = 0, Percentile999StepMilliseconds = 0, SlowestStepMilliseconds = 0,
           MedianFrameMilliseconds = 0;

    // The table header for the lines from FormatAsTableLine().
    static const char* const HeaderLine;
    std::string FormatAsTableLine() const;
    // Parses a line from FormatAsTableLine(). Returns nullopt if the text has another format.
    static std::optional<LevelReport> Parse(const std::string& line);
};
