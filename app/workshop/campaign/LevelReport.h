#pragma once
#include <optional>
#include <string>

// How one level of a run went. The script command `measure run` prints a line for each.
struct LevelReport {
    int Level = 0;
    bool HasBoss = false;
    bool IsCleared = false;
    double Seconds = 0;  // of fighting
    int Kills = 0;
    double MeanAlive = 0;
    int PeakAlive = 0;
    double MeanNear = 0;     // of those, at the hero's heels
    double HeldSeconds = 0;  // in which ice or stars held the boss
    int HeroLevel = 0;       // at its end
    int Deaths = 0;
    int LeastHealth = 100;  // percent
    // Milliseconds of a core: for a step on average, for 999 of 1,000 and for the slowest; for the usual picture.
    double MeanStep = 0, UsualStep = 0, SlowestStep = 0, Picture = 0;

    // What stands above the lines.
    static const char* const HeaderLine;
    std::string ToLine() const;
    // Nothing if the text is no such line.
    static std::optional<LevelReport> Parse(const std::string& line);
};
