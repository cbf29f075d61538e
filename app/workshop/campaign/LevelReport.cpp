/*
 * Writes a level report as one line of a table and reads it back, so that one process can print
 * reports and another can collect them. The header, the format and the parser must keep the same
 * order of columns.
 */
#include "app/workshop/campaign/LevelReport.h"

#include <cstdio>
#include <sstream>

const char* const LevelReport::HeaderLine =
    "level  boss  cleared  seconds  kills   alive  peak   near   held  hero  falls  health |  step  99.9%  slowest  "
    "picture";

std::string LevelReport::FormatAsTableLine() const {
    char line[200];
    // The spaces between the columns keep numbers apart even if one outgrows its width. The flags
    // are printed as 0 or 1, which the parser can read as bool.
    std::snprintf(line, sizeof line,
                  "%5d  %4d  %7d  %7.1f  %5d  %6.1f  %4d  %5.1f  %5.1f  %4d  %5d  %6d   %5.2f  %5.2f  %7.2f  %7.2f",
                  Level, HasBoss, IsCleared, Seconds, Kills, MeanEnemyCount, PeakEnemyCount, MeanNearbyEnemyCount,
                  BossDisabledSeconds, HeroLevel, Deaths, MinHealth, MeanStepMilliseconds,
                  Percentile999StepMilliseconds, SlowestStepMilliseconds, MedianFrameMilliseconds);
    return line;
}

std::optional<LevelReport> LevelReport::Parse(const std::string& line) {
    LevelReport report;
    std::istringstream words(line);
    words >> report.Level >> report.HasBoss >> report.IsCleared >> report.Seconds >> report.Kills;
    words >> report.MeanEnemyCount >> report.PeakEnemyCount >> report.MeanNearbyEnemyCount >>
        report.BossDisabledSeconds;
    words >> report.HeroLevel >> report.Deaths >> report.MinHealth;
    words >> report.MeanStepMilliseconds >> report.Percentile999StepMilliseconds >> report.SlowestStepMilliseconds >>
        report.MedianFrameMilliseconds;
    // The first word that doesn't fit its field makes the stream fail for good. So the header line
    // is rejected at "level", which is no number.
    const bool isComplete = bool(words);
    if (!isComplete) return std::nullopt;
    return report;
}
