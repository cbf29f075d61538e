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

// All but the dates of events, which stand in EventDefinition.cpp.
constexpr std::pair<const char*, const char*> Common[] = {
    {"ab_21_4", "1"},
    {"ab_count_level_tier1", "3"},
    {"ab_start_zone_tier1", "1"},
    {"ab_start_level_tier1", "5"},
    {"ab_count_level_tier2", "2"},  // levels between two interstitial ads
    {"ab_start_zone_tier2", "1"},   // the zone and the level from which they come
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
    {"fixed_hero_banner_s", "-1"},  // -1: one of hero_banner_s after the other
    {"time_change_hero_banner_s", "14"},
    {"time_start_hero_banner_s", "2023-03-15 00:00"},
    {"hero_not_in_banner_s", "0,1,2,3,5,6"},
    {"enable_dailyboss", "true"},
    {"dailyboss", ""},
    {"fixed_dailyboss", "-1"},
    {"time_change_dailyboss", "1"},
    {"time_start_dailyboss", "2022-12-22 00:00"},
};

// Every name that the game asks for, with its default, in the order in which they are stored.
const std::vector<std::pair<std::string, std::string>>& Known() {
    static const auto known = [] {
        std::vector<std::pair<std::string, std::string>> all(std::begin(Common), std::end(Common));
        for (const EventDefinition& event : EventDefinition::GetAll()) {
            if (!event.Announcement) continue;
            all.emplace_back(event.Announcement->Start.Name, event.Announcement->Start.Default);
            all.emplace_back(event.Announcement->End.Name, event.Announcement->End.Default);
        }
        all.emplace_back("ab_ads_ability", "0");
        return all;
    }();
    return known;
}

const Texts& Defaults() {
    static const Texts defaults(Known().begin(), Known().end());
    return defaults;
}

// The value of a name, or its default where the value makes no sense; unchanged without either.
template <class T>
void Read(const Texts& texts, const std::string& name, T& to) {
    auto* value = FindValue(texts, name);
    if (!value || ReadValue(Value(*value), to)) return;
    if (auto* fallback = FindValue(Defaults(), name)) ReadValue(Value(*fallback), to);
}

// How many days a rotation has gone on that began on that day.
int DaysSince(DateTime origin, DateTime now = UnbiasedTime::UtcNow()) {
    return std::max(MidnightsBetween(origin, now), 0);
}

bool IsHero(int id) { return id >= 0 && id < int(GetEnumValues<HeroType>().size()); }
int AnyHero() { return int(MathExtension::Random(GetEnumValues<HeroType>())); }
// Who has his place until the player updates the game: the same one whenever and wherever somebody asks.
int StandInFor(int unknownHero) {
    return int(RandomStream(uint64_t(unknownHero)).NextBelow(uint32_t(GetEnumValues<HeroType>().size())));
}

int BannerPeriod() {
    auto* row = Base::EventMode.Find(EventModeID::NewHero);
    return row ? std::max(int(row->Duration), 1) : 1;
}

// How many heroes have left the banner since then.
int HeroesSince(DateTime origin, DateTime now = UnbiasedTime::UtcNow()) {
    return DaysSince(origin, now) / BannerPeriod();
}

std::vector<int> HeroesInTurn(const Texts& texts) {
    std::vector<int> heroes;
    Read(texts, "hero_banner_s", heroes);
    return heroes;
}

constexpr const char* FetchedKey = "RemoteConfig.FetchedAt";
}  // namespace

TimeSpan EventData::Time() const { return lastTime - UnbiasedTime::UtcNow(); }

bool FromValue(const Value& value, RemoteTexts& result) { return ReadValue<Texts>(value, result); }

Value ToValue(const RemoteTexts& texts) {
    Value members = Value::Map();
    for (auto& [name, fallback] : Known())
        if (auto* text = FindValue(texts, name)) members.Set(name, *text);
    for (auto& [name, text] : texts)
        if (!Defaults().contains(name)) members.Set(name, text);
    return members;
}

RemoteConfigSave::RemoteConfigSave() : Configs{Defaults()} {}

std::string RemoteConfigSave::GetText(const std::string& name) const { return GetAmount(Configs, name); }

int RemoteConfigSave::GetNumber(const std::string& name) const {
    int number = 0;
    Read(Configs, name, number);
    return number;
}

DateTime RemoteConfigSave::GetTime(const std::string& name) const {
    if (!Configs.contains(name)) return UnbiasedTime::UtcNow();
    DateTime local;
    Read(Configs, name, local);
    if (GetText(name).ends_with('Z')) return local;  // it names a moment, and not what some clock shows
    std::tm parts{.tm_hour = local.TimeOfDay().Hours(), .tm_isdst = -1};
    parts.tm_min = local.TimeOfDay().Minutes();
    parts.tm_mday = local.Day();
    parts.tm_mon = local.Month() - 1;
    parts.tm_year = local.Year() - 1900;
    return DateTime::FromUnixTime(std::mktime(&parts));
}

const EventData& RemoteConfigSave::Event() {
    eventData = {.Type = ParseEnum<TypeEvent>(GetText("ab_TypeEvent"))};
    Read(Configs, "ab_TimeEvent", eventData.lastTime);
    return eventData;
}

DateTime RemoteConfigSave::TimeStartBannerS() const {
    DateTime start = UnbiasedTime::UtcNow();
    Read(Configs, "time_start_hero_banner_s", start);
    return start;
}

int RemoteConfigSave::HeroBannerS() const { return HeroBannerS(UnbiasedTime::UtcNow()); }

int RemoteConfigSave::HeroBannerS(DateTime when) const {
    if (GetText("fixed_hero_banner_s").empty()) return 0;
    int hero = GetNumber("fixed_hero_banner_s");
    if (hero == -1) {
        std::vector<int> heroes = HeroesInTurn(Configs);
        hero = heroes.empty() ? 0 : heroes[HeroesSince(TimeStartBannerS(), when) % heroes.size()];
    }
    return IsHero(hero) ? hero : StandInFor(hero);
}

DateTime RemoteConfigSave::LastDateTimeHeroBannerS() const {
    DateTime start = std::min(TimeStartBannerS(), UnbiasedTime::UtcNow()).Date();  // the first one is there before it
    return start.AddDays(HeroesSince(start) * BannerPeriod());
}

DateTime RemoteConfigSave::NextDateTimeHeroBannerS() const {
    DateTime start = TimeStartBannerS().Date();
    return start.AddDays((HeroesSince(start) + 1) * BannerPeriod());
}

std::optional<DateTime> RemoteConfigSave::FindBannerStart(int heroId) const {
    if (heroId == HeroBannerS()) return LastDateTimeHeroBannerS();
    if (GetNumber("fixed_hero_banner_s") != -1) return {};
    std::vector<int> heroes = HeroesInTurn(Configs);
    int now = HeroesSince(TimeStartBannerS());
    for (int ahead = 1; ahead < int(heroes.size()); ahead++)
        if (heroes[(now + ahead) % heroes.size()] == heroId)
            return NextDateTimeHeroBannerS().AddDays((ahead - 1) * BannerPeriod());
    return {};
}

void RemoteConfigSave::MarkFetched() { Preferences::Set(FetchedKey, ToText(UnbiasedTime::UtcNow())); }

DateTime RemoteConfigSave::GetFetchTime() const {
    DateTime moment;
    FromText(Preferences::GetText(FetchedKey), moment);
    return moment;
}

std::vector<int> RemoteConfigSave::HeroNotInBannerS() const {
    std::vector<int> heroes;
    if (GetText("hero_not_in_banner_s").empty()) return heroes;
    Read(Configs, "hero_not_in_banner_s", heroes);

    int days = (UnbiasedTime::UtcNow() - DateTime::FromUnixTime(Save::General.FirstDayOpenGame)).Days();
    Log("Day passed: " + std::to_string(days));
    auto add = [&](HeroType hero, bool hasNoBanner) {
        if (hasNoBanner) AddIfMissing(heroes, int(hero));
    };
    add(HeroType::Goku, days > Tuning().NewHeroMode_DayGameAddGoku);
    add(HeroType::Thor, days > Tuning().NewHeroMode_DayGameAddThor);
    add(HeroType::Goku, Save::Offer.CheckOfferIsOwn(OfferType::BattlePass));
    add(HeroType::Thor, Save::Offer.CheckOfferIsOwn(OfferType::Starter));

    std::erase_if(heroes, std::not_fn(IsHero));
    if (heroes.empty()) heroes.push_back(AnyHero());
    return heroes;
}

int RemoteConfigSave::DailyBoss() const {
    if (GetText("fixed_dailyboss").empty()) return 0;
    int boss = GetNumber("fixed_dailyboss");
    if (boss != -1) return boss;
    DateTime start = UnbiasedTime::UtcNow();
    Read(Configs, "time_start_dailyboss", start);
    auto& bosses = Base::DailyBossEnemy;
    if (!Configs.contains("dailyboss") || bosses.size() == 0) return 0;
    int period = GetNumber("time_change_dailyboss");  // in days; 0: nobody takes his turn
    int turns = period > 0 ? DaysSince(start) / period : 0;
    return std::next(bosses.begin(), turns % bosses.size())->Id;
}
