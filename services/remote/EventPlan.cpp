#include "services/remote/EventPlan.h"

#include <algorithm>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/device/Preferences.h"
#include "save/RemoteConfig.h"

namespace {
const std::string TurnsWord = "turns";
constexpr int PlanYear = 2001;  // any without a leap day

std::optional<EventPlan::Period> ReadTurn(const std::string& text) {
    size_t dots = text.find("..");
    if (dots == std::string::npos) return {};
    std::string year = std::to_string(PlanYear) + "-";
    EventPlan::Period turn;
    if (!FromText(year + text.substr(0, dots), turn.First) || !FromText(year + text.substr(dots + 2), turn.Last))
        return {};
    if (turn.Last < turn.First) turn.Last = DateTime(PlanYear + 1, turn.Last.Month(), turn.Last.Day());
    return turn;
}

DateTime Moved(DateTime day, int years) { return DateTime(day.Year() + years, day.Month(), day.Day()); }

bool AreTwoOnAtOnce(const std::vector<EventPlan::Period>& plan) {
    for (size_t i = 0; i < plan.size(); i++) {
        DateTime next = i + 1 < plan.size() ? plan[i + 1].First : Moved(plan[0].First, 1);
        if (plan[i].Last >= next) return true;
    }
    return false;
}

// Why that line cannot be meant; empty if it can.
std::string FaultOf(const SettingLine& line) {
    static const RemoteConfigSave known;
    std::vector<std::string> names = {line.Name};
    if (line.Name == TurnsWord) {
        auto turns = EventPlan::Parse(line.Value);
        if (!turns) return "these turns make no sense";
        if (AreTwoOnAtOnce(turns->Periods)) return "two of these turns are on at once";
        names = {turns->StartName, turns->EndName};
    }
    for (auto& name : names)
        if (!known.Configs.contains(name)) return "there is no value " + name;
    return "";
}
}  // namespace

std::optional<EventPlan> EventPlan::Parse(const std::string& text) {
    EventPlan turns;
    std::istringstream words(text);
    words >> turns.StartName >> turns.EndName;
    for (std::string word; words >> word;) {
        std::optional<Period> turn = ReadTurn(word);
        if (!turn) return {};
        turns.Periods.push_back(*turn);
    }
    if (turns.Periods.empty()) return {};
    std::ranges::sort(turns.Periods, {}, &Period::First);
    return turns;
}

EventPlan::Period EventPlan::GetPeriodAt(DateTime now) const {
    std::vector<Period> near;
    for (int year = now.Year() - 1; year <= now.Year() + 1; year++)
        for (const Period& turn : Periods)
            near.push_back({Moved(turn.First, year - PlanYear), Moved(turn.Last, year - PlanYear)});

    DateTime today = now.Date();
    auto next = std::ranges::lower_bound(near, today, {}, &Period::Last);
    bool hasJustEnded = next != near.begin() && std::prev(next)->Last == today.AddDays(-1);
    return today < next->First && hasJustEnded ? *std::prev(next) : *next;
}

std::vector<FileError> LocalRemoteConfig::FindErrors(const std::string& file) {
    auto lines = ReadSettings(file);
    if (!lines) return {{file, 0, "this file cannot be read"}};
    std::vector<FileError> faults;
    for (auto& line : *lines)
        if (std::string fault = FaultOf(line); !fault.empty()) faults.push_back({file, line.Number, fault});
    return faults;
}

std::vector<EventPlan> LocalRemoteConfig::LoadEventPlans() {
    std::vector<EventPlan> calendar;
    for (auto& line : ReadSettings(File).value_or(std::vector<SettingLine>())) {
        if (line.Name != TurnsWord) continue;
        if (auto turns = EventPlan::Parse(line.Value)) calendar.push_back(*turns);
        else LogError(File + ":" + std::to_string(line.Number) + ": these turns make no sense");
    }
    return calendar;
}

std::optional<std::vector<SettingLine>> LocalRemoteConfig::GetValues(DateTime now) {
    auto lines = ReadSettings(File);
    if (!lines) return {};
    std::erase_if(*lines, [](const SettingLine& line) { return line.Name == TurnsWord; });
    for (const std::string& key : Preferences::GetKeys(AnnouncedKey))  // the file comes after them
        lines->insert(lines->begin(), {0, key.substr(AnnouncedKey.size()), Preferences::GetText(key)});
    for (const EventPlan& event : LoadEventPlans()) {
        EventPlan::Period turn = event.GetPeriodAt(now);
        DateTime lastMinute = turn.Last.AddDays(1).AddMinutes(-1);
        lines->push_back({0, event.StartName, ToText(turn.First)});
        lines->push_back({0, event.EndName, ToText(lastMinute)});
    }
    return lines;
}
