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

RemoteConfigSave Save::RemoteConfig;

namespace {
using Texts = std::map<std::string, std::string>;

// Default values, except for the dates of events, which are in EventDefinition.cpp.
constexpr std::pair<const char*, const char*> CommonDefaults[] = {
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

// Returns all known names with their default values, in the order in which they are stored.
const std::vector<std::pair<std::string, std::string>>& GetKnownValues() {
    static const auto knownValues = [] {
        std::vector<std::pair<std::string, std::string>> values(std::begin(CommonDefaults), std::end(CommonDefaults));
        for (const EventDefinition& event : EventDefinition::GetAll()) {
            if (!event.Announcement) continue;
            values.emplace_back(event.Announcement->Start.Name, event.Announcement->Start.Default);
            values.emplace_back(event.Announcement->End.Name, event.Announcement->End.Default);
        }
        values.emplace_back("ab_ads_ability", "0");
        return values;
    }();
    return knownValues;
}

const Texts& GetDefaults() {
    static const Texts defaults(GetKnownValues().begin(), GetKnownValues().end());
    return defaults;
}

// Reads a value into `result`. If the configured text is invalid, uses the default value. If the name is unknown,
// leaves `result` unchanged.
template <class T>
void ReadConfigValue(const Texts& texts, const std::string& name, T& result) {
    auto* value = FindValue(texts, name);
    if (!value || ReadValue(Value(*value), result)) return;
    if (auto* fallback = FindValue(GetDefaults(), name)) ReadValue(Value(*fallback), result);
}

// Returns the number of days since `origin`, or 0 if `origin` is in the future.
int CountDaysSince(DateTime origin, DateTime now = UnbiasedTime::UtcNow()) {
    return std::max(MidnightsBetween(origin, now), 0);
}

bool IsHero(int id) { return id >= 0 && id < int(GetEnumValues<HeroType>().size()); }
int GetRandomHero() { return int(MathExtension::Random(GetEnumValues<HeroType>())); }
// Returns a hero to use instead of a hero that this version does not know. The result is the same on every device.
int GetSubstituteHero(int unknownHero) {
    return int(RandomStream(uint64_t(unknownHero)).NextIntBelow(uint32_t(GetEnumValues<HeroType>().size())));
}

int GetBannerDays() {
    auto* row = Base::EventMode.Find(EventModeID::NewHero);
    return row ? std::max(int(row->Duration), 1) : 1;
}

// Returns how many times the hero on the banner has changed since `origin`.
int CountHeroChangesSince(DateTime origin, DateTime now = UnbiasedTime::UtcNow()) {
    return CountDaysSince(origin, now) / GetBannerDays();
}

std::vector<int> GetBannerRotation(const Texts& texts) {
    std::vector<int> heroes;
    ReadConfigValue(texts, "hero_banner_s", heroes);
    return heroes;
}

constexpr const char* FetchedKey = "RemoteConfig.FetchedAt";
constexpr int NotFixed = -1;  // configured value if the hero or boss rotates
}  // namespace

TimeSpan EventData::Time() const { return lastTime - UnbiasedTime::UtcNow(); }

bool FromValue(const Value& value, RemoteTexts& result) { return ReadValue<Texts>(value, result); }

Value ToValue(const RemoteTexts& texts) {
    Value members = Value::Map();
    for (auto& [name, fallback] : GetKnownValues())
        if (auto* text = FindValue(texts, name)) members.SetMember(name, *text);
    for (auto& [name, text] : texts)
        if (!GetDefaults().contains(name)) members.SetMember(name, text);
    return members;
}

RemoteConfigSave::RemoteConfigSave() : Configs{GetDefaults()} {}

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
    DateTime configured;
    ReadConfigValue(Configs, settingName, configured);
    const bool isUtc = GetText(settingName).ends_with('Z');
    if (isUtc) return configured;
    std::tm localTime{.tm_min = configured.TimeOfDay().Minutes(),
                      .tm_hour = configured.TimeOfDay().Hours(),
                      .tm_mday = configured.Day(),
                      .tm_mon = configured.Month() - 1,
                      .tm_year = configured.Year() - 1900,
                      .tm_isdst = -1};  // -1 = it is unknown whether daylight saving time applies
    return DateTime::FromUnixTime(std::mktime(&localTime));
}

const EventData& RemoteConfigSave::Event() {
    eventData = {.Type = ParseEnum<TypeEvent>(GetText("ab_TypeEvent"))};
    ReadConfigValue(Configs, "ab_TimeEvent", eventData.lastTime);
    return eventData;
}

DateTime RemoteConfigSave::TimeStartBannerS() const {
    DateTime start = UnbiasedTime::UtcNow();
    ReadConfigValue(Configs, "time_start_hero_banner_s", start);
    return start;
}

int RemoteConfigSave::HeroBannerS() const { return GetBannerHeroAt(UnbiasedTime::UtcNow()); }

int RemoteConfigSave::GetBannerHeroAt(DateTime time) const {
    if (GetText("fixed_hero_banner_s").empty()) return 0;
    int hero = GetNumber("fixed_hero_banner_s");
    if (hero == NotFixed) {
        std::vector<int> heroes = GetBannerRotation(Configs);
        hero = heroes.empty() ? 0 : heroes[CountHeroChangesSince(TimeStartBannerS(), time) % heroes.size()];
    }
    return IsHero(hero) ? hero : GetSubstituteHero(hero);
}

DateTime RemoteConfigSave::GetBannerPeriodStart() const {
    // Before the rotation starts, the banner shows the first hero of the rotation.
    DateTime start = std::min(TimeStartBannerS(), UnbiasedTime::UtcNow()).Date();
    return start.AddDays(CountHeroChangesSince(start) * GetBannerDays());
}

DateTime RemoteConfigSave::NextDateTimeHeroBannerS() const {
    DateTime start = TimeStartBannerS().Date();
    return start.AddDays((CountHeroChangesSince(start) + 1) * GetBannerDays());
}

std::optional<DateTime> RemoteConfigSave::FindHeroBannerStart(int heroId) const {
    if (heroId == HeroBannerS()) return GetBannerPeriodStart();
    if (GetNumber("fixed_hero_banner_s") != NotFixed) return {};
    std::vector<int> heroes = GetBannerRotation(Configs);
    int currentIndex = CountHeroChangesSince(TimeStartBannerS());
    for (int offset = 1; offset < int(heroes.size()); offset++) {
        int hero = heroes[(currentIndex + offset) % heroes.size()];
        if (hero == heroId) return NextDateTimeHeroBannerS().AddDays((offset - 1) * GetBannerDays());
    }
    return {};
}

void RemoteConfigSave::UpdateFetchTime() { Preferences::Set(FetchedKey, ToText(UnbiasedTime::UtcNow())); }

DateTime RemoteConfigSave::GetLastFetchTime() const {
    DateTime time;
    FromText(Preferences::GetText(FetchedKey), time);
    return time;
}

std::vector<int> RemoteConfigSave::HeroNotInBannerS() const {
    std::vector<int> heroes;
    if (GetText("hero_not_in_banner_s").empty()) return heroes;
    ReadConfigValue(Configs, "hero_not_in_banner_s", heroes);

    int daysSinceFirstStart = (UnbiasedTime::UtcNow() - DateTime::FromUnixTime(Save::General.FirstDayOpenGame)).Days();
    Log("Day passed: " + std::to_string(daysSinceFirstStart));
    auto addHeroIf = [&](HeroType hero, bool condition) {
        if (condition) AddIfMissing(heroes, int(hero));
    };
    addHeroIf(HeroType::Goku, daysSinceFirstStart > Tuning().NewHeroMode_DayGameAddGoku);
    addHeroIf(HeroType::Thor, daysSinceFirstStart > Tuning().NewHeroMode_DayGameAddThor);
    addHeroIf(HeroType::Goku, Save::Offer.CheckOfferIsOwn(OfferType::BattlePass));
    addHeroIf(HeroType::Thor, Save::Offer.CheckOfferIsOwn(OfferType::Starter));

    std::erase_if(heroes, std::not_fn(IsHero));
    if (heroes.empty()) heroes.push_back(GetRandomHero());
    return heroes;
}

int RemoteConfigSave::DailyBoss() const {
    if (GetText("fixed_dailyboss").empty()) return 0;
    int boss = GetNumber("fixed_dailyboss");
    if (boss != NotFixed) return boss;
    DateTime start = UnbiasedTime::UtcNow();
    ReadConfigValue(Configs, "time_start_dailyboss", start);
    auto& bosses = Base::DailyBossEnemy;
    if (!Configs.contains("dailyboss") || bosses.size() == 0) return 0;
    int period = GetNumber("time_change_dailyboss");  // in days; 0 = the boss never changes
    int changes = period > 0 ? CountDaysSince(start) / period : 0;
    return std::next(bosses.begin(), changes % bosses.size())->Id;
}
