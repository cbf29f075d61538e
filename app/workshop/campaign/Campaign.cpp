#include "app/workshop/campaign/Campaign.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <future>
#include <optional>
#include <thread>

#include "app/workshop/campaign/CampaignTrial.h"
#include "app/workshop/campaign/HeroSkillDamage.h"
#include "engine/base/Value.h"
#include "engine/device/Language.h"
#include "framework/Constant.h"

namespace {
using Run = std::vector<LevelReport>;

// A line of the printed table, with the runs that it summarizes.
struct Line {
    std::string Name;
    std::vector<CampaignTrial> Trials;
    std::optional<HeroSkillDamage> Skill;  // only in the table that compares heroes
};

struct CampaignOptions {
    std::vector<int> Zones;  // zone IDs from 0; the command line counts zones from 1
    // The heroes to compare. If the list is empty, the table has one line for each zone.
    std::vector<HeroType> Heroes;
    int Seeds = 4;
    int FirstSeed = 1;
    int Cores = int(std::max(1u, std::thread::hardware_concurrency()));
    CampaignTrial CommonSettings;
    bool PrintsLevels = false;

    // Reads one argument of the command line. Returns false if it is invalid.
    bool ParseArgument(const std::string& argument) {
        if (argument == "straight") CommonSettings.WalksStraight = true;
        else if (argument == "items") CommonSettings.HasItems = true;
        else if (argument == "levels") PrintsLevels = true;
        else if (argument == "heroes") Heroes = GetEnumValues<HeroType>();
        else if (auto seeds = ParseNumber("seeds=", argument); seeds > 0) Seeds = *seeds;
        else if (auto first = ParseNumber("from=", argument)) FirstSeed = *first;
        else if (auto cores = ParseNumber("cores=", argument); cores > 0) Cores = *cores;
        else if (auto behind = ParseNumber("behind=", argument)) CommonSettings.ZonesBehind = *behind;
        else if (auto hero = ParseNumber("hero=", argument); hero && *hero < int(GetEnumValues<HeroType>().size()))
            Heroes.push_back(HeroType(*hero));
        else if (auto zone = ParseNumber("", argument); zone > 0 && *zone <= Constant::MaxZone)
            Zones.push_back(*zone - 1);
        else return false;
        return true;
    }

    // Selects all zones. A comparison of heroes takes longer, so it uses only an early, a middle and a late zone.
    void SelectDefaultZones() {
        if (!Heroes.empty()) Zones = {12, 36, 60};
        else
            for (int zone = 0; zone < Constant::MaxZone; zone++) Zones.push_back(zone);
    }

    // Returns the lines of the table, with the runs to play for each of them.
    std::vector<Line> GetLines() const {
        std::vector<Line> lines;
        for (HeroType hero : Heroes) {
            // Must be called before Tr(), because it also loads the names of the heroes.
            HeroSkillDamage skill = HeroSkillDamage::Measure(hero);
            lines.push_back(MakeLine(Tr("Hero_Name/" + std::to_string(int(hero))), Zones, int(hero)));
            lines.back().Skill = skill;
        }
        if (Heroes.empty())
            for (int zone : Zones) lines.push_back(MakeLine(std::to_string(zone + 1), {zone}, 0));
        return lines;
    }

private:
    Line MakeLine(const std::string& name, const std::vector<int>& zones, int hero) const {
        Line line{.Name = name};
        for (int zone : zones) {
            for (int seed = 0; seed < Seeds; seed++) {
                CampaignTrial trial = CommonSettings;
                trial.Zone = zone;
                trial.Hero = hero;
                // Each zone has a different seed, so that the zones offer different cards.
                trial.Seed = 100 * zone + FirstSeed + seed;
                line.Trials.push_back(trial);
            }
        }
        return line;
    }
    static std::optional<int> ParseNumber(const std::string& prefix, const std::string& argument) {
        constexpr uint64_t maxNumber = 1000;
        uint64_t number = 0;
        if (!argument.starts_with(prefix) || !Value(argument.substr(prefix.size())).ToUnsigned(number) ||
            number > maxNumber)
            return {};
        return int(number);
    }
};

// The combined results of several runs.
struct Summary {
    int Runs = 0, Wins = 0, RunsWithoutDeath = 0;
    double Seconds = 0, BossSeconds = 0, HeldSeconds = 0, Kills = 0, HeroLevels = 0;
    double CrowdSeconds = 0, Alive = 0;  // only levels without a boss
    int Peak = 0;
    double SlowestStep = 0;

    void Add(const Run& run) {
        Runs++;
        int deaths = 0;
        for (const LevelReport& level : run) {
            deaths += level.Deaths;
            Peak = std::max(Peak, level.PeakEnemyCount);
            SlowestStep = std::max(SlowestStep, level.SlowestStep);
            if (level.HasBoss) continue;
            CrowdSeconds += level.Seconds;
            Alive += level.MeanEnemyCount * level.Seconds;
        }
        if (run.empty() || !run.back().IsCleared) return;
        Wins++;
        RunsWithoutDeath += deaths == 0;
        BossSeconds += run.back().Seconds;
        HeldSeconds += run.back().BossDisabledSeconds;
        HeroLevels += run.back().HeroLevel;
        for (const LevelReport& level : run) {
            Seconds += level.Seconds;
            Kills += level.Kills;
        }
    }

    static constexpr const char* Heading =
        "              wins  no death  minutes  boss s  held %  kills  level  alive  peak  slowest ms";
    void Print(const std::string& name) const {
        double wins = std::max(Wins, 1);
        std::printf("%-12s %2d/%-3d %8d  %7.1f  %6.0f  %6.0f  %5.0f  %5.0f  %5.0f  %4d  %10.1f", name.c_str(), Wins,
                    Runs, RunsWithoutDeath, Seconds / wins / 60, BossSeconds / wins,
                    100 * HeldSeconds / std::max(BossSeconds, 1.), Kills / wins, HeroLevels / wins,
                    Alive / std::max(CrowdSeconds, 1.), Peak, SlowestStep);
    }
};

void PrintLevels(const Run& run) {
    std::printf("      %s\n", LevelReport::HeaderLine);
    for (const LevelReport& level : run) std::printf("      %s\n", level.FormatAsTableLine().c_str());
}

// Plays all runs in parallel, and prints each line of the table when its runs are complete. Returns false if a run
// failed.
bool RunAll(const CampaignOptions& options) {
    std::vector<Line> lines = options.GetLines();
    std::vector<CampaignTrial> trials;
    for (const Line& line : lines) trials.insert(trials.end(), line.Trials.begin(), line.Trials.end());
    std::vector<std::promise<Run>> promises(trials.size());
    std::vector<std::future<Run>> runs;
    for (auto& promise : promises) runs.push_back(promise.get_future());
    std::atomic<size_t> nextTrial = 0;
    auto runTrials = [&] {
        for (;;) {
            size_t index = nextTrial++;
            if (index >= trials.size()) return;
            promises[index].set_value(trials[index].Run());
        }
    };
    std::vector<std::jthread> threads;
    for (int i = 0; i < options.Cores; i++) threads.emplace_back(runTrials);

    bool allSucceeded = true;
    auto nextRun = runs.begin();
    std::printf("%s%s\n", Summary::Heading, options.Heroes.empty() ? "" : "  skill: crowd  boss (dmg/s)");
    for (const Line& line : lines) {
        Summary summary;
        for (size_t i = 0; i < line.Trials.size(); i++) {
            Run run = nextRun->get();
            nextRun++;
            allSucceeded &= !run.empty();
            summary.Add(run);
            if (options.PrintsLevels) PrintLevels(run);
        }
        summary.Print(line.Name);
        if (line.Skill) std::printf("  %12.0f  %11.0f", line.Skill->PerSecondToCrowd, line.Skill->PerSecondToBoss);
        std::puts("");
        std::fflush(stdout);
    }
    return allSucceeded;
}
}  // namespace

int MeasureCampaign(const std::vector<std::string>& arguments) {
    CampaignOptions options;
    for (const std::string& argument : arguments) {
        if (options.ParseArgument(argument)) continue;
        std::fprintf(stderr,
                     "Invalid argument %s. Valid are zones from 1 to 70, seeds=N, from=N, cores=N, behind=N, heroes, "
                     "hero=N, straight, items and levels.\n",
                     argument.c_str());
        return 1;
    }
    if (options.Zones.empty()) options.SelectDefaultZones();
    return RunAll(options) ? 0 : 1;
}
