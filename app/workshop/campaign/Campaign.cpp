#include "app/workshop/campaign/Campaign.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <future>
#include <map>
#include <optional>
#include <thread>

#include "app/workshop/campaign/CampaignTrial.h"
#include "app/workshop/campaign/HeroSkillDamage.h"
#include "engine/base/Value.h"
#include "engine/device/Language.h"
#include "framework/Constant.h"

namespace {
using RunReport = std::vector<LevelReport>;  // the levels of a run; empty if the run failed

// A row of the printed table, with the runs that it summarizes.
struct ResultRow {
    std::string Name;
    std::vector<CampaignTrial> Trials;
    std::optional<HeroSkillDamage> SkillDamage;  // only in the table that compares heroes
};

struct CampaignOptions {
    std::vector<int> Zones;  // zone IDs from 0; the command line counts zones from 1
    // The heroes to compare. The printed table has one row for each hero. If this list is empty, the table has one row
    // for each zone.
    std::vector<HeroType> Heroes;
    int SeedCount = 4;
    int FirstSeed = 1;
    int ParallelRunCount = int(std::max(1u, std::thread::hardware_concurrency()));
    CampaignTrial CommonSettings;
    bool PrintsLevels = false;

    // Reads one argument of the command line. Returns false if it is invalid.
    bool ParseArgument(const std::string& argument) {
        return ParseFlag(argument) || ParseNumberOption(argument) || ParseZone(argument);
    }

    // Selects all zones. A comparison of heroes takes longer, so it uses only an early, a middle and a late zone.
    void SelectDefaultZones() {
        const bool comparesHeroes = !Heroes.empty();
        if (comparesHeroes) Zones = {12, 36, 60};
        else
            for (int zone = 0; zone < Constant::MaxZone; zone++) Zones.push_back(zone);
    }

    // Returns the rows of the printed table, with the runs to play for each row.
    std::vector<ResultRow> CreateRows() const { return Heroes.empty() ? CreateZoneRows() : CreateHeroRows(); }

private:
    bool ParseFlag(const std::string& argument) {
        if (argument == "straight") CommonSettings.WalksStraight = true;
        else if (argument == "items") CommonSettings.HasItems = true;
        else if (argument == "levels") PrintsLevels = true;
        else if (argument == "heroes") Heroes = GetEnumValues<HeroType>();
        else return false;
        return true;
    }

    // Reads an option such as `seeds=4`. Returns false for other arguments and invalid numbers.
    bool ParseNumberOption(const std::string& argument) {
        const size_t separator = argument.find('=');
        if (separator == argument.npos) return false;
        const std::string name = argument.substr(0, separator);
        const std::optional<int> number = ParseNumber(argument.substr(separator + 1));
        return number && TrySetNumberOption(name, *number);
    }

    // Returns false if there is no such option or the number is invalid.
    bool TrySetNumberOption(const std::string& name, int number) {
        if (name == "seeds" && number > 0) SeedCount = number;
        else if (name == "from") FirstSeed = number;
        else if (name == "cores" && number > 0) ParallelRunCount = number;
        else if (name == "behind") CommonSettings.ZonesBehindTypicalHero = number;
        else if (name == "hero" && IsHeroId(number)) Heroes.push_back(HeroType(number));
        else return false;
        return true;
    }

    static bool IsHeroId(int number) {
        const int heroCount = int(GetEnumValues<HeroType>().size());
        return number >= 0 && number < heroCount;
    }

    bool ParseZone(const std::string& argument) {
        const std::optional<int> zoneNumber = ParseNumber(argument);
        const bool isZone = zoneNumber && *zoneNumber >= 1 && *zoneNumber <= Constant::MaxZone;
        if (isZone) Zones.push_back(*zoneNumber - 1);
        return isZone;
    }

    static std::optional<int> ParseNumber(const std::string& text) {
        constexpr uint64_t maxNumber = 1000;
        const std::optional<uint64_t> number = Value(text).ToUnsigned();
        if (!number || *number > maxNumber) return std::nullopt;
        return int(*number);
    }

    std::vector<ResultRow> CreateZoneRows() const {
        std::vector<ResultRow> rows;
        for (int zone : Zones)
            rows.push_back({.Name = std::to_string(zone + 1), .Trials = CreateTrials(CommonSettings, {zone})});
        return rows;
    }

    // Returns a table row for each hero, with the runs to play and the measured damage of the hero's special ability.
    std::vector<ResultRow> CreateHeroRows() const {
        std::vector<ResultRow> rows;
        for (HeroType hero : Heroes) {
            CampaignTrial heroSettings = CommonSettings;
            heroSettings.Hero = int(hero);
            // Measure() starts the game, which loads the texts that Tr() needs.
            const HeroSkillDamage skillDamage = HeroSkillDamage::Measure(hero);
            const std::string name = Tr("Hero_Name/" + std::to_string(int(hero)));
            rows.push_back({.Name = name, .Trials = CreateTrials(heroSettings, Zones), .SkillDamage = skillDamage});
        }
        return rows;
    }

    // Returns several runs for each zone, with different seeds.
    std::vector<CampaignTrial> CreateTrials(const CampaignTrial& settings, const std::vector<int>& zones) const {
        constexpr int seedsPerZone = 100;  // the zones have different seeds, so that they offer different cards
        std::vector<CampaignTrial> trials;
        for (int zone : zones) {
            for (int i = 0; i < SeedCount; i++) {
                CampaignTrial trial = settings;
                trial.Zone = zone;
                trial.Seed = seedsPerZone * zone + FirstSeed + i;
                trials.push_back(trial);
            }
        }
        return trials;
    }
};

// The combined results of several runs.
class Summary {
public:
    static constexpr const char* Heading =
        "              wins  no death  minutes  boss s  held %  kills  level  alive  peak  slowest ms";

    void Add(const RunReport& run) {
        runCount++;
        for (const LevelReport& level : run) AddLevel(level);
        const bool isWon = !run.empty() && run.back().IsCleared;
        if (isWon) AddWonRun(run);
    }

    void Print(const std::string& name) const {
        std::printf("%-12s %2d/%-3d %8d", name.c_str(), wins.Count, runCount, wins.CountWithoutDeath);
        PrintWinAverages();
        const double meanEnemyCount = enemySeconds / std::max(secondsWithoutBoss, 1.);
        std::printf("  %5.0f  %4d  %10.1f", meanEnemyCount, peakEnemyCount, slowestStep);
    }

private:
    void PrintWinAverages() const {
        const double winCount = std::max(wins.Count, 1);  // prevents divisions by zero
        const double minutes = wins.Seconds / winCount / 60;
        const double bossSeconds = wins.BossSeconds / winCount;
        const double bossDisabledPercent = 100 * wins.BossDisabledSeconds / std::max(wins.BossSeconds, 1.);
        std::printf("  %7.1f  %6.0f  %6.0f", minutes, bossSeconds, bossDisabledPercent);
        std::printf("  %5.0f  %5.0f", wins.Kills / winCount, wins.HeroLevels / winCount);
    }

    void AddLevel(const LevelReport& level) {
        peakEnemyCount = std::max(peakEnemyCount, level.PeakEnemyCount);
        slowestStep = std::max(slowestStep, level.SlowestStepMilliseconds);
        if (level.HasBoss) return;
        secondsWithoutBoss += level.Seconds;
        enemySeconds += level.MeanEnemyCount * level.Seconds;
    }

    void AddWonRun(const RunReport& run) {
        int deaths = 0;
        for (const LevelReport& level : run) {
            deaths += level.Deaths;
            wins.Seconds += level.Seconds;
            wins.Kills += level.Kills;
        }
        wins.Count++;
        if (deaths == 0) wins.CountWithoutDeath++;
        const LevelReport& bossLevel = run.back();
        wins.BossSeconds += bossLevel.Seconds;
        wins.BossDisabledSeconds += bossLevel.BossDisabledSeconds;
        wins.HeroLevels += bossLevel.HeroLevel;
    }

    int runCount = 0;
    int peakEnemyCount = 0;
    double slowestStep = 0;  // in milliseconds
    // Levels without a boss: their duration, and the number of living enemies summed up over this time.
    double secondsWithoutBoss = 0, enemySeconds = 0;

    // Totals of all won runs.
    struct {
        int Count = 0, CountWithoutDeath = 0;
        double Seconds = 0, BossSeconds = 0, BossDisabledSeconds = 0, Kills = 0, HeroLevels = 0;
    } wins;
};

// Plays the runs of all rows on several threads. Each run is a separate process of the game.
class ParallelRuns {
public:
    // The rows must exist as long as this object.
    ParallelRuns(const std::vector<ResultRow>& rows, int threadCount) {
        for (const ResultRow& row : rows)
            for (const CampaignTrial& trial : row.Trials) trials.push_back(&trial);
        for (const CampaignTrial* trial : trials) reports.try_emplace(trial);
        for (int i = 0; i < threadCount; i++) threads.emplace_back([this] { PlayTrials(); });
    }

    // Waits until the run is complete. Must be called only once for each trial of the rows.
    RunReport WaitForReport(const CampaignTrial& trial) { return reports.at(&trial).get_future().get(); }

private:
    // Plays trials that no other thread has started, until none are left.
    void PlayTrials() {
        size_t index = startedCount++;
        while (index < trials.size()) {
            const CampaignTrial* trial = trials[index];
            reports.at(trial).set_value(trial->Run());
            index = startedCount++;
        }
    }

    std::vector<const CampaignTrial*> trials;
    std::map<const CampaignTrial*, std::promise<RunReport>> reports;
    std::atomic<size_t> startedCount = 0;
    std::vector<std::jthread> threads;  // destroyed first, because the threads use the other members
};

void PrintHeading(const CampaignOptions& options) {
    const bool comparesHeroes = !options.Heroes.empty();
    std::printf("%s%s\n", Summary::Heading, comparesHeroes ? "  skill: crowd  boss (dmg/s)" : "");
}

void PrintLevels(const RunReport& run) {
    std::printf("      %s\n", LevelReport::HeaderLine);
    for (const LevelReport& level : run) std::printf("      %s\n", level.FormatAsTableLine().c_str());
}

void PrintRow(const ResultRow& row, const Summary& summary) {
    summary.Print(row.Name);
    if (const auto& damage = row.SkillDamage)
        std::printf("  %12.0f  %11.0f", damage->PerSecondToCrowd, damage->PerSecondToBoss);
    std::puts("");
    std::fflush(stdout);
}

// Plays all runs in parallel, and prints each row of the table when its runs are complete. Returns false if a run
// failed.
bool PlayAllRuns(const CampaignOptions& options) {
    const std::vector<ResultRow> rows = options.CreateRows();
    ParallelRuns runs(rows, options.ParallelRunCount);
    PrintHeading(options);
    bool haveAllSucceeded = true;
    for (const ResultRow& row : rows) {
        Summary summary;
        for (const CampaignTrial& trial : row.Trials) {
            const RunReport run = runs.WaitForReport(trial);
            const bool hasFailed = run.empty();
            if (hasFailed) haveAllSucceeded = false;
            summary.Add(run);
            if (options.PrintsLevels) PrintLevels(run);
        }
        PrintRow(row, summary);
    }
    return haveAllSucceeded;
}

void PrintInvalidArgument(const std::string& argument) {
    std::fprintf(stderr,
                 "Invalid argument %s. Valid are zones from 1 to 70, seeds=N, from=N, cores=N, behind=N, heroes, "
                 "hero=N, straight, items and levels.\n",
                 argument.c_str());
}
}  // namespace

int RunCampaignTestCommand(const std::vector<std::string>& arguments) {
    CampaignOptions options;
    for (const std::string& argument : arguments) {
        const bool isValid = options.ParseArgument(argument);
        if (!isValid) {
            PrintInvalidArgument(argument);
            return 1;
        }
    }
    if (options.Zones.empty()) options.SelectDefaultZones();
    return PlayAllRuns(options) ? 0 : 1;
}
