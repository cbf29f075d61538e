#pragma once
#include "content/Content.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(RemoteConfigComplete, 88)

ENUM(TypeEvent, None = -1, Halloween, Christmas, Titan)

// The announced seasonal event and its end.
struct EventData {
    TypeEvent Type = TypeEvent::Halloween;
    DateTime lastTime;
    FIELDS(Type, lastTime)

    // Returns the time left until `lastTime`. Negative if it has passed.
    TimeSpan Time() const;
};

// The texts of the remote configuration by name. ToValue() writes the known names first, in a fixed order.
struct RemoteTexts : std::map<std::string, std::string> {};
bool FromValue(const Value& value, RemoteTexts& result);
Value ToValue(const RemoteTexts& texts);

// The remote configuration that was last fetched from the server. If a value cannot be parsed, its default value is
// used.
class RemoteConfigSave : public BaseDataSave {
public:
    RemoteConfigSave();

    RemoteTexts Configs;
    EventData eventData;
    FIELDS(Configs, eventData)

    std::string GetText(const std::string& settingName) const;
    int GetNumber(const std::string& settingName) const;
    // Returns a time in UTC. Configured times are in the device's time zone, unless they end in "Z". Returns the
    // current time if the name is unknown.
    DateTime GetTime(const std::string& settingName) const;

    // Returns the variant of the tables and tuning values that the player gets in the A/B test.
    AbTestVariant Difficulty() const { return GetContentVariant(GetText("ab_difficulty")); }
    const EventData& Event();

    // Returns when the rotation of heroes on the banner starts.
    DateTime TimeStartBannerS() const;
    // Returns the hero on the banner. If this version does not know the hero, returns a substitute that is the same on
    // every device.
    int HeroBannerS() const;
    // Returns the hero on the banner at the given time.
    int GetBannerHeroAt(DateTime time) const;
    // Return the start and the end of the period in which the current hero is on the banner.
    DateTime GetBannerPeriodStart() const;
    DateTime NextDateTimeHeroBannerS() const;
    // Returns the start of the hero's current or next period on the banner. Returns nullopt if the hero is not
    // scheduled.
    std::optional<DateTime> FindHeroBannerStart(int heroId) const;
    // Returns the heroes that a draw on the banner can grant besides the banner's own hero.
    std::vector<int> HeroNotInBannerS() const;
    // Returns the ID of today's boss.
    int DailyBoss() const;

    // Stores the current time as the time of the last fetch.
    void UpdateFetchTime();
    // Returns when the configuration was last fetched.
    DateTime GetLastFetchTime() const;

private:
    int GetScheduledHeroIdAt(DateTime time) const;
    // Returns when the banner will show a hero again, or nullopt if the hero is not scheduled. Do not call this for the
    // hero that the banner currently shows.
    std::optional<DateTime> FindNextBannerStart(int heroId) const;
    int GetScheduledBossId() const;
};

namespace Save {
extern RemoteConfigSave RemoteConfig;
}
// Prefix of the preference keys for values that test scripts set. The simulated server sends these values.
inline const std::string AnnouncedSettingKeyPrefix = "RemoteConfig.Announced/";
