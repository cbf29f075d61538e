// Formats durations for players.
#include "engine/base/Format.h"
#include "engine/device/Language.h"
#include "framework/Texts.h"

std::string MathExtension::FormatDuration(TimeSpan duration) {
    // A negative duration is shown as zero.
    duration = std::max(duration, TimeSpan());
    const bool hasDays = duration.Days() >= 1;
    std::string text;
    if (hasDays) text += Tr("{0}d", duration.Days()) + " ";
    // A zero hour stays between days and minutes: a day and 5 minutes gives 1d 0h 5m, without
    // seconds.
    if (hasDays || duration.Hours() > 0) text += Tr("{0}h", duration.Hours()) + " ";
    text += Tr("{0}m", duration.Minutes()) + " ";
    if (!hasDays) text += Tr("{0}s", duration.Seconds());
    return text;
}

std::string MathExtension::FormatDurationWithoutSeconds(TimeSpan duration) {
    duration = std::max(duration, TimeSpan());
    // Unlike FormatDuration(), keeps units that are 0.
    return Tr("{0:D2}d {1:D2}h {2:D2}m", duration.Days(), duration.Hours(), duration.Minutes());
}

// Hours are not split into days: 90061 seconds gives 25:01:01.
std::string MathHelper::FormatHoursMinutesAndSeconds(int totalSeconds) {
    return Format("{0:00}:{1:00}:{2:00}", totalSeconds / 3600, totalSeconds % 3600 / 60, totalSeconds % 60);
}

// Minutes run past 59: 3725 seconds gives 62:05.
std::string MathHelper::FormatMinutesAndSeconds(int totalSeconds) {
    return Format("{0:00}:{1:00}", totalSeconds / 60, totalSeconds % 60);
}
