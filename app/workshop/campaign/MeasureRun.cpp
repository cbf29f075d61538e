// Adds the script command `measure run`, which prints statistics of each level of a campaign battle.
#include <cstdio>
#include <numeric>

#include "app/workshop/FrameTime.h"
#include "app/workshop/campaign/LevelReport.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "engine/base/Bench.h"
#include "engine/base/Time.h"
#include "engine/script/Script.h"
#include "framework/Events.h"
#include "save/run/Level.h"

namespace {
using Time::StepsPerSecond;

constexpr int MaxWait = 120;           // maximum number of seconds between two levels
constexpr int MaxLevelDuration = 600;  // in seconds; a longer level counts as lost
constexpr int StepsPerFrame = 120;
constexpr float NearDistance = 3;  // maximum distance from the hero at which an enemy counts as near

// Returns the given quantile of the times. For example, a share of 0.5 returns the median.
double Quantile(std::vector<double> times, double share) {
    if (times.empty()) return 0;
    std::ranges::sort(times);
    return times[size_t(share * double(times.size() - 1))];
}

int CountClearedLevels() { return int(On::ClearWave.PostCount + On::BonusStage.PostCount + On::WinGame.PostCount); }
bool IsRunOver() { return On::WinGame.PostCount + On::LoseGame.PostCount > 0; }

bool IsHeldBoss(const Enemy* enemy) {
    return enemy->Entity->Rarity == MonsterRarity::Boss && (enemy->IsFrozen() || enemy->IsStunned());
}

// Observes the current level until it is cleared or lost.
LevelReport ObserveLevel() {
    const LevelEntity& level = ZoneLevels::GetCurrent()->GetCurrentLevel();
    LevelReport report{.Level = level.Id, .HasBoss = level.Mission.Type == MissionType::KillBoss};
    int clearedBefore = CountClearedLevels();
    auto deathsBefore = On::DieHero.PostCount;
    std::vector<double> stepTimes, frameTimes;
    double livingEnemies = 0, nearEnemies = 0;
    while (!report.IsCleared && !IsRunOver() && stepTimes.size() < MaxLevelDuration * StepsPerSecond) {
        double step = MeasureCpuMilliseconds([] { Script::SimulateGame(1. / StepsPerSecond); });
        report.IsCleared = CountClearedLevels() > clearedBefore;
        if (Time::IsPaused()) continue;
        stepTimes.push_back(step);
        if (!Script::SkipsScreenshots && stepTimes.size() % StepsPerFrame == 0) {
            MeasureFrameTime();  // renders new pictures in advance, because they would slow down the measured frame
            frameTimes.push_back(MeasureFrameTime());
        }

        const Player& player = *Player::S();
        std::vector<Enemy*> living = Factory::GetCurrent()->GetLivingEnemies();
        livingEnemies += double(living.size());
        for (const Enemy* enemy : living) nearEnemies += Distance(enemy->Position(), player.Position()) < NearDistance;
        if (std::ranges::any_of(living, IsHeldBoss)) report.BossDisabledSeconds += 1. / StepsPerSecond;
        report.PeakEnemyCount = std::max(report.PeakEnemyCount, int(living.size()));
        report.MinHealth = std::min(report.MinHealth, int(100 * player.Hp / player.MaxHp));
        report.HeroLevel = player.Level;
        report.Kills = std::max(report.Kills, Live::Level.Kill);
    }
    double count = double(std::max<size_t>(stepTimes.size(), 1));
    report.Seconds = count / StepsPerSecond;
    report.MeanEnemyCount = livingEnemies / count;
    report.MeanNearbyEnemyCount = nearEnemies / count;
    report.Deaths = int(On::DieHero.PostCount - deathsBefore);
    report.MeanStep = std::accumulate(stepTimes.begin(), stepTimes.end(), 0.) / count;
    report.StepPercentile999 = Quantile(stepTimes, .999);
    report.SlowestStep = Quantile(stepTimes, 1);
    report.MedianFrame = Quantile(frameTimes, .5);
    return report;
}

void MeasureRun(ScriptWords&) {
    std::puts(LevelReport::HeaderLine);
    for (;;) {
        auto levelsBefore = On::RunGame.PostCount;
        auto hasNextLevel = [&] { return ScriptResult{On::RunGame.PostCount > levelsBefore || IsRunOver(), ""}; };
        if (!Script::WaitUntil(hasNextLevel, MaxWait).IsTrue) throw ScriptError{"no level begins"};
        if (IsRunOver()) return;
        LevelReport report = ObserveLevel();
        std::puts(report.FormatAsTableLine().c_str());
        if (!report.IsCleared) return;
    }
}
const ScriptCommand measure("measure run",
                            "waits until the first run is won or lost, and prints the course of each level",
                            MeasureRun);
}  // namespace
