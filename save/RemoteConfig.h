#pragma once
#include "content/Content.h"
#include "engine/base/DateTime.h"
#include "engine/base/Event.h"
#include "save/Record.h"

EVENT(RemoteConfigComplete, 88)

ENUM(TypeEvent, None = -1, Halloween, Christmas, Titan)

// The seasonal event that is announced, and its moment.
struct EventData {
    TypeEvent Type = TypeEvent::Halloween;
    DateTime lastTime;
    FIELDS(Type, lastTime)

    // How far away it is.
    TimeSpan Time() const;
};

// Texts by name, stored in the order in which the names came into the game.
struct RemoteTexts : std::map<std::string, std::string> {};
bool FromValue(const Value& value, RemoteTexts& result);
Value ToValue(const RemoteTexts& texts);

// What the game's operator decides from afar: texts by name, as they were last fetched. A text that makes no sense
// counts as the default of that name.
class RemoteConfigSave : public BaseDataSave {
public:
    RemoteConfigSave();

    RemoteTexts Configs;
    EventData eventData;
    FIELDS(Configs, eventData)

    std::string GetText(const std::string& name) const;
    int GetNumber(const std::string& name) const;
    // A moment by the device's local time, or one that ends in Z, in UTC; now for a name without a value.
    DateTime GetTime(const std::string& name) const;

    // Which variant of the tables and the tuning is played.
    ContentVariant Difficulty() const { return GetContentVariant(GetText("ab_difficulty")); }
    const EventData& Event();

    // The first day of the banner's rotation.
    DateTime TimeStartBannerS() const;
    // The hero on the banner: a fixed one, or one of the list after the other. One who came into the game with a later
    // version is always replaced by the same other.
    int HeroBannerS() const;
    int HeroBannerS(DateTime when) const;  // at that time, by the same rules
    // When he came, and when the next one takes his place.
    DateTime LastDateTimeHeroBannerS() const;
    DateTime NextDateTimeHeroBannerS() const;
    // When that hero's turn on the banner begins, or began if it is his now; nothing if none is planned.
    std::optional<DateTime> FindBannerStart(int heroId) const;
    // The heroes who have no banner of their own. A draw that brings another hero than the banner's brings one of them.
    std::vector<int> HeroNotInBannerS() const;
    // The boss of today.
    int DailyBoss() const;

    // All of this was fetched just now.
    void MarkFetched();
    // When that was last done.
    DateTime GetFetchTime() const;
};

namespace Save {
extern RemoteConfigSave RemoteConfig;
}
// Where preferences keep what a play script has set in the operator's place: he tells it from then on.
inline const std::string AnnouncedKey = "RemoteConfig.Announced/";
