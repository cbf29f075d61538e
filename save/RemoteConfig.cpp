/*
 * Keeps the configuration as a map of names to texts, which starts with default values, and
 * derives the current event, banner hero and daily boss from it. Texts are parsed at each read,
 * and ReadConfigValue() falls back to the default if a text is invalid. Banner and boss are not
 * stored: each call counts the days since a configured start, divides them by the length of a turn
 * and uses the result, modulo the number of entries, as an index. A changed start or length
 * therefore shifts the whole rotation at once. When the record is written, known names keep a
 * fixed order.
 */
#include "save/RemoteConfig.h"

#include <ctime>

#include "content/battle/Hero.h"
#include "content/bosses/DailyBoss.h"
#include "content/seasonal/EventMode.h"
#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "framework/Draws.h"
#include "framework/UnbiasedTime.h"
#include "save/Search.h"
#include "save/Tuning.h"
#include "save/events/EventDefinition.h"
#include "save/player/General.h"
#include "save/player/Offers.h"

// The constructor of this global already needs the defaults, so they are created on first use
// instead of in another global. Whatever EventDefinition::GetAll() needs must be available that
// early, too.
RemoteConfigSave Save::RemoteConfig;

namespace {
using Texts = std::map<std::string, std::string>;

// The stored configuration starts with these values. The dates of events and the values in `LastDefaults` follow.
constexpr std::pair<const char*, const char*> FirstDefaults[] = {
    {"ab_21_4", "1"},
    {"ab_count_level_tier1", "3"},
    {"ab_start_zone_tier1", "1"},
    {"ab_start_level_tier1", "5"},
    {"ab_count_level_tier2", "2"},  // number of levels between two interstitial ads
    {"ab_start_zone_tier2", "1"},   // first zone and level with interstitial ads
    {"ab_start_level_tier2", "5"},
    {"ab_count_level_tier3", "1"},
    {"ab_start_zone_tier3", "1"},
    {"ab_start_level_tier3", "4"},
    {"ab_tutorial", "1"},
    {"ab_audience_pvp", "2"},
    {"ab_audience_normal", "2"},
    {"ab_audience_ability", "2"},
    {"ab_difficulty", "0"},
    {"ab_TypeEvent", "Christmas"},
    {"ab_TimeEvent", "2022-12-31 23:59"},
    {"enable_giftcode_android", "0"},
    {"enable_giftcode_ios", "0"},
    {"enable_hero_banner_s", "true"},
    {"hero_banner_s", "14,8"},
    {"fixed_hero_banner_s", "-1"},  // ID of the hero; -1 = the heroes in hero_banner_s take turns
    {"time_change_hero_banner_s", "14"},
    {"time_start_hero_banner_s", "2023-03-15 00:00"},
    {"hero_not_in_banner_s", "0,1,2,3,5,6"},
    {"enable_dailyboss", "true"},
    {"dailyboss", ""},
    {"fixed_dailyboss", "-1"},
    {"time_change_dailyboss", "1"},
    {"time_start_dailyboss", "2022-12-22 00:00"},
};
// Separate from `FirstDefaults` because the event dates, which are only known at run time, come
// between the two in the stored order.
constexpr std::pair<const char*, const char*> LastDefaults[] = {{"ab_ads_ability", "0"}};

using NamedText = std::pair<std::string, std::string>;

// Adds two names for each event with an announcement, first the start and then the end. Events
// without an announcement have no configurable dates here.
void AddDefaultEventDates(std::vector<NamedText>& defaults) {
    for (const EventDefinition& event : EventDefinition::GetAll()) {
        if (!event.Announcement) continue;
        const Announcement::Date& start = event.Announcement->Start;
        const Announcement::Date& end = event.Announcement->End;
        defaults.emplace_back(start.Name, start.Default);
        defaults.emplace_back(end.Name, end.Default);
    }
}

std::vector<NamedText> CreateDefaultsInStoredOrder() {
    std::vector<NamedText> defaults;
    std::ranges::copy(FirstDefaults, std::back_inserter(defaults));
    AddDefaultEventDates(defaults);
    std::ranges::copy(LastDefaults, std::back_inserter(defaults));
    return defaults;
}

// Returns all known names with their default values, in the order in which they are stored.
const std::vector<NamedText>& GetOrderedDefaults() {
    static const std::vector<NamedText> defaults = CreateDefaultsInStoredOrder();
    return defaults;
}

// Holds the same entries as GetOrderedDefaults(), but for lookup by name. A std::map sorts its
// keys, so it cannot supply the stored order.
const Texts& GetDefaults() {
    static const Texts defaults(GetOrderedDefaults().begin(), GetOrderedDefaults().end());
    return defaults;
}

// Reads a value into `result`. If the configured text is invalid, uses the default value. If the name is unknown,
// leaves `result` unchanged.
template <class T>
void ReadConfigValue(const Texts& texts, const std::string& name, T& result) {
    const std::string* configuredText = FindValue(texts, name);
    // Callers use this case for their own fallback: TimeStartBannerS() presets `result` with the
    // current time, GetNumber() with 0.
    if (!configuredText) return;
    const bool isValid = ReadValue(Value(*configuredText), result);
    const std::string* defaultText = FindValue(GetDefaults(), name);
    if (!isValid && defaultText) ReadValue(Value(*defaultText), result);
}

// Converts a time in the device's time zone to UTC.
DateTime ConvertLocalTimeToUtc(DateTime localTime) {
    // std::tm counts months from 0 and years from 1900, so December 2022 becomes month 11 and year
    // 122. std::mktime() reads the fields as local time and returns seconds since 1970 in UTC.
    std::tm localFields{.tm_sec = localTime.TimeOfDay().Seconds(),
                        .tm_min = localTime.TimeOfDay().Minutes(),
                        .tm_hour = localTime.TimeOfDay().Hours(),
                        .tm_mday = localTime.Day(),
                        .tm_mon = localTime.Month() - 1,
                        .tm_year = localTime.Year() - 1900,
                        .tm_isdst = -1};  // detects daylight saving time
    return DateTime::FromUnixTime(std::mktime(&localFields));
}

// Returns the number of days since `origin`, or 0 if `origin` is in the future.
int CountDaysSince(DateTime origin, DateTime now = UnbiasedTime::UtcNow()) {
    // A negative count would become a huge unsigned number in `% heroes.size()` and select an
    // arbitrary hero instead of the first one.
    return std::max(MidnightsBetween(origin, now), 0);
}

// Relies on the values of HeroType being numbered from 0 without gaps.
bool IsKnownHero(int heroId) { return heroId >= 0 && heroId < int(GetEnumValues<HeroType>().size()); }
int GetRandomHero() { return int(MathExtension::Random(GetEnumValues<HeroType>())); }
// Returns a hero to use instead of a hero that this version does not know. The result is the same on every device.
int GetSubstituteHero(int unknownHero) {
    // The ID is the seed, so the same unknown hero always gets the same substitute as long as the
    // number of heroes stays the same.
    return int(RandomStream(uint64_t(unknownHero)).NextIntBelow(uint32_t(GetEnumValues<HeroType>().size())));
}

int GetDaysPerBannerHero() {
    auto* eventMode = Base::EventMode.Find(EventModeID::NewHero);
    // At least 1, because callers divide by this number.
    return eventMode ? std::max(int(eventMode->Duration), 1) : 1;
}

// Returns how many times the hero on the banner has changed since `origin`.
int CountHeroChangesSince(DateTime origin, DateTime now = UnbiasedTime::UtcNow()) {
    // Integer division keeps the count constant during a turn. With 14 days per hero, days 0 to 13
    // give 0, days 14 to 27 give 1, and day 28 gives 2.
    return CountDaysSince(origin, now) / GetDaysPerBannerHero();
}

std::vector<int> GetBannerRotation(const Texts& texts) {
    std::vector<int> heroes;
    ReadConfigValue(texts, "hero_banner_s", heroes);
    return heroes;
}

// Adds the heroes that every player can obtain after a number of days.
void AddHeroesUnlockedByTime(std::vector<int>& obtainableHeroes) {
    const int daysUntilGoku = Tuning().NewHeroMode_DayGameAddGoku;
    const int daysUntilThor = Tuning().NewHeroMode_DayGameAddThor;
    const DateTime firstStart = DateTime::FromUnixTime(Save::General.FirstDayOpenGame);
    const int daysSinceFirstStart = (UnbiasedTime::UtcNow() - firstStart).Days();
    Log("Day passed: " + std::to_string(daysSinceFirstStart));
    // The comparison is strict: with a setting of 3, the hero is added once the count reaches 4.
    if (daysSinceFirstStart > daysUntilGoku) AddIfMissing(obtainableHeroes, int(HeroType::Goku));
    if (daysSinceFirstStart > daysUntilThor) AddIfMissing(obtainableHeroes, int(HeroType::Thor));
}

// Adds the heroes that the player can obtain because of a purchase.
void AddHeroesUnlockedByPurchase(std::vector<int>& obtainableHeroes) {
    // These are the same two heroes that AddHeroesUnlockedByTime() adds later for everyone, so a
    // purchase only makes them available earlier.
    const bool ownsBattlePass = Save::Offer.CheckOfferIsOwn(OfferType::BattlePass);
    const bool ownsStarterPack = Save::Offer.CheckOfferIsOwn(OfferType::Starter);
    if (ownsBattlePass) AddIfMissing(obtainableHeroes, int(HeroType::Goku));
    if (ownsStarterPack) AddIfMissing(obtainableHeroes, int(HeroType::Thor));
}

// The fetch time is kept in the preferences, not in this record. UpdateFetchTime() and
// GetLastFetchTime() must use the same key.
constexpr const char* FetchTimeKey = "RemoteConfig.FetchedAt";
constexpr int ChangesRegularly = -1;  // configured ID if there is no fixed hero or boss
}  // namespace

// Becomes negative once the event has ended.
TimeSpan EventData::Time() const { return lastTime - UnbiasedTime::UtcNow(); }

bool FromValue(const Value& value, RemoteTexts& result) { return ReadValue<Texts>(value, result); }

// Writes the known names in their fixed order, then the unknown ones, so that settings this
// version does not know survive loading and saving. Known names that are missing in `texts` are
// not filled in.
Value ToValue(const RemoteTexts& texts) {
    Value members = Value::Map();
    for (auto& [name, defaultText] : GetOrderedDefaults())
        if (auto* text = FindValue(texts, name)) members.SetMember(name, *text);
    for (auto& [name, text] : texts) {
        const bool isUnknown = !GetDefaults().contains(name);
        if (isUnknown) members.SetMember(name, text);
    }
    return members;
}

RemoteConfigSave::RemoteConfigSave() : Configs{GetDefaults()} {}

// Returns the text as configured. Unlike GetNumber(), it does not replace an invalid text with the
// default.
std::string RemoteConfigSave::GetText(const std::string& settingName) const {
    return GetValueOrDefault(Configs, settingName);
}

int RemoteConfigSave::GetNumber(const std::string& settingName) const {
    int number = 0;
    ReadConfigValue(Configs, settingName, number);
    return number;
}

DateTime RemoteConfigSave::GetTime(const std::string& settingName) const {
    if (!Configs.contains(settingName)) return UnbiasedTime::UtcNow();
    DateTime configuredTime;
    ReadConfigValue(Configs, settingName, configuredTime);
    // A text without a final Z is local time: "2022-12-31 23:59" on a device at UTC+2 means 21:59
    // UTC.
    const bool isUtc = GetText(settingName).ends_with('Z');
    return isUtc ? configuredTime : ConvertLocalTimeToUtc(configuredTime);
}

// Each call overwrites the member `eventData` and returns a reference to it, so copy the result to
// keep it.
const EventData& RemoteConfigSave::Event() {
    eventData = {.Type = ParseEnum<TypeEvent>(GetText("ab_TypeEvent"))};
    ReadConfigValue(Configs, "ab_TimeEvent", eventData.lastTime);
    return eventData;
}

// Takes the text as it is, without the time zone conversion of GetTime(), so the start does not
// depend on the device's time zone.
DateTime RemoteConfigSave::TimeStartBannerS() const {
    DateTime start = UnbiasedTime::UtcNow();
    ReadConfigValue(Configs, "time_start_hero_banner_s", start);
    return start;
}

int RemoteConfigSave::HeroBannerS() const { return GetBannerHeroAt(UnbiasedTime::UtcNow()); }

int RemoteConfigSave::GetBannerHeroAt(DateTime time) const {
    if (GetText("fixed_hero_banner_s").empty()) return 0;
    const int fixedHero = GetNumber("fixed_hero_banner_s");
    const int hero = fixedHero == ChangesRegularly ? GetScheduledHeroIdAt(time) : fixedHero;
    return IsKnownHero(hero) ? hero : GetSubstituteHero(hero);
}

int RemoteConfigSave::GetScheduledHeroIdAt(DateTime time) const {
    const std::vector<int> heroes = GetBannerRotation(Configs);
    // Also prevents a modulo by zero below.
    if (heroes.empty()) return 0;
    // Example with the heroes 14 and 8, 14 days each, from 2023-03-15: index 0 (hero 14) until
    // March 28, index 1 (hero 8) from March 29, and 2 % 2 = 0 (hero 14 again) from April 12.
    return heroes[CountHeroChangesSince(TimeStartBannerS(), time) % heroes.size()];
}

DateTime RemoteConfigSave::GetBannerPeriodStart() const {
    // Before the rotation starts, the banner shows the first hero of the rotation.
    DateTime start = std::min(TimeStartBannerS(), UnbiasedTime::UtcNow()).Date();
    // Goes back to the latest change. With a start on March 15 and 14 days per hero, April 2 is
    // day 18, so one change has passed and the result is March 29.
    return start.AddDays(CountHeroChangesSince(start) * GetDaysPerBannerHero());
}

DateTime RemoteConfigSave::NextDateTimeHeroBannerS() const {
    DateTime start = TimeStartBannerS().Date();
    // One turn more than in GetBannerPeriodStart(). Before the rotation starts, the count is 0, so
    // this is the end of the first hero's turn.
    return start.AddDays((CountHeroChangesSince(start) + 1) * GetDaysPerBannerHero());
}

// The result lies in the past for the current hero and in the future for a hero whose turn is
// still to come. It is empty if a fixed hero blocks the rotation or the hero is not part of it.
std::optional<DateTime> RemoteConfigSave::FindHeroBannerStart(int heroId) const {
    const int currentHero = HeroBannerS();
    if (heroId == currentHero) return GetBannerPeriodStart();
    const bool doHeroesTakeTurns = GetNumber("fixed_hero_banner_s") == ChangesRegularly;
    return doHeroesTakeTurns ? FindNextBannerStart(heroId) : std::nullopt;
}

std::optional<DateTime> RemoteConfigSave::FindNextBannerStart(int heroId) const {
    const std::vector<int> rotation = GetBannerRotation(Configs);
    const DateTime rotationStart = TimeStartBannerS();
    const int pastChangeCount = CountHeroChangesSince(rotationStart);
    DateTime nextChange = NextDateTimeHeroBannerS();
    // Starts at 1 because index 0 is the current hero, and `nextChange` is the start of the hero
    // after it. Both advance together, so a hero listed twice gets the nearer date. With fewer
    // than two heroes the loop does not run.
    for (int i = 1; i < int(rotation.size()); i++) {
        const int nextHero = rotation[(pastChangeCount + i) % rotation.size()];
        if (nextHero == heroId) return nextChange;
        nextChange = nextChange.AddDays(GetDaysPerBannerHero());
    }
    return {};
}

void RemoteConfigSave::UpdateFetchTime() { Preferences::Set(FetchTimeKey, ToText(UnbiasedTime::UtcNow())); }

DateTime RemoteConfigSave::GetLastFetchTime() const {
    DateTime time;
    FromText(Preferences::GetText(FetchTimeKey), time);
    return time;
}

std::vector<int> RemoteConfigSave::HeroNotInBannerS() const {
    // The only case with an empty result. It also skips the heroes unlocked by time or purchase.
    if (GetText("hero_not_in_banner_s").empty()) return {};
    std::vector<int> obtainableHeroes;
    ReadConfigValue(Configs, "hero_not_in_banner_s", obtainableHeroes);
    // The order of the heroes determines the results of random draws, so it must stay the same.
    AddHeroesUnlockedByTime(obtainableHeroes);
    AddHeroesUnlockedByPurchase(obtainableHeroes);
    // Must precede the check for an empty list, because it can remove the last hero.
    std::erase_if(obtainableHeroes, std::not_fn(IsKnownHero));
    // Drawn anew at each call, so two calls can return different heroes.
    if (obtainableHeroes.empty()) obtainableHeroes.push_back(GetRandomHero());
    return obtainableHeroes;
}

int RemoteConfigSave::DailyBoss() const {
    if (GetText("fixed_dailyboss").empty()) return 0;
    const int fixedBoss = GetNumber("fixed_dailyboss");
    return fixedBoss == ChangesRegularly ? GetScheduledBossId() : fixedBoss;
}

int RemoteConfigSave::GetScheduledBossId() const {
    const auto& bosses = Base::DailyBossEnemy;
    // An empty table would cause a modulo by zero below.
    if (!Configs.contains("dailyboss") || bosses.size() == 0) return 0;
    DateTime rotationStart = UnbiasedTime::UtcNow();
    ReadConfigValue(Configs, "time_start_dailyboss", rotationStart);
    const int daysPerBoss = GetNumber("time_change_dailyboss");  // 0 = the boss never changes
    const int changeCount = daysPerBoss > 0 ? CountDaysSince(rotationStart) / daysPerBoss : 0;
    // The rotation follows the order of the boss table, not the text of "dailyboss". With three
    // bosses and one day each, day 4 gives 4 % 3 = 1, the second boss.
    return std::next(bosses.begin(), changeCount % bosses.size())->Id;
}
