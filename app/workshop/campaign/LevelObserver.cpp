// Collects the statistics of a campaign level: how many enemies there are, how the hero does, and how long the steps
// take. `PostCount` is the number of times that an event has occurred since the program started.
#include "app/workshop/campaign/LevelObserver.h"

#include <algorithm>
#include <numeric>

#include "app/workshop/FrameTime.h"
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

constexpr int MaxLevelDuration = 600;  // in seconds; a longer level counts as lost
constexpr int StepsPerFrame = 120;     // renders only a frame every two seconds, because rendering is slow
constexpr float NearDistance = 3;      // maximum distance from the hero at which an enemy counts as near

// Returns the given quantile of the times. For example, a share of 0.5 returns the median.
double GetQuantile(std::vector<double> times, double share) {
    if (times.empty()) return 0;
    std::ranges::sort(times);
    return times[size_t(share * double(times.size() - 1))];
}

int CountClearedLevels() { return int(On::ClearWave.PostCount + On::BonusStage.PostCount + On::WinGame.PostCount); }
long CountHeroDeaths() { return On::DieHero.PostCount; }

bool IsDisabledBoss(const Enemy* enemy) {
    return enemy->Entity->Rarity == MonsterRarity::Boss && (enemy->IsFrozen() || enemy->IsStunned());
}
}  // namespace

bool LevelObserver::IsRunOver() { return On::WinGame.PostCount + On::LoseGame.PostCount > 0; }

LevelObserver::LevelObserver() : clearedLevelsBefore(CountClearedLevels()), deathsBefore(CountHeroDeaths()) {
    const LevelEntity& level = ZoneLevels::GetCurrent()->GetCurrentLevel();
    report.Level = level.Id;
    report.HasBoss = level.Mission.Type == MissionType::KillBoss;
}

bool LevelObserver::IsLevelOver() const {
    const bool isTimeUp = stepTimes.size() >= MaxLevelDuration * StepsPerSecond;
    return report.IsCleared || IsRunOver() || isTimeUp;
}

void LevelObserver::SimulateStep() {
    const double stepTime = MeasureCpuMilliseconds([] { Script::SimulateGame(1. / StepsPerSecond); });
    report.IsCleared = CountClearedLevels() > clearedLevelsBefore;
    if (Time::IsPaused()) return;
    stepTimes.push_back(stepTime);
    const bool isFrameDue = stepTimes.size() % StepsPerFrame == 0;
    if (isFrameDue && !Script::SkipsScreenshots) RenderFrame();
    ObserveEnemies();
    ObserveHero();
}

LevelReport LevelObserver::CreateReport() const {
    LevelReport result = report;
    const double stepCount = double(stepTimes.size());
    const double averageDivisor = std::max(stepCount, 1.);  // prevents divisions by zero
    result.Seconds = stepCount / StepsPerSecond;
    result.MeanEnemyCount = totalEnemyCount / averageDivisor;
    result.MeanNearbyEnemyCount = totalNearbyEnemyCount / averageDivisor;
    result.Deaths = int(CountHeroDeaths() - deathsBefore);
    result.MeanStepMilliseconds = std::accumulate(stepTimes.begin(), stepTimes.end(), 0.) / averageDivisor;
    result.Percentile999StepMilliseconds = GetQuantile(stepTimes, .999);
    result.SlowestStepMilliseconds = GetQuantile(stepTimes, 1);
    result.MedianFrameMilliseconds = GetQuantile(frameTimes, .5);
    return result;
}

void LevelObserver::RenderFrame() {
    // New pictures are drawn at their first use. So the first frame prepares them, and only the second one counts.
    MeasureFrameTime();
    frameTimes.push_back(MeasureFrameTime());
}

void LevelObserver::ObserveEnemies() {
    const std::vector<Enemy*> enemies = Factory::GetCurrent()->GetLivingEnemies();
    const Point heroPosition = GetPlayer()->Position();
    auto isNearHero = [&](const Enemy* enemy) { return Distance(enemy->Position(), heroPosition) < NearDistance; };
    totalEnemyCount += double(enemies.size());
    totalNearbyEnemyCount += double(std::ranges::count_if(enemies, isNearHero));
    if (std::ranges::any_of(enemies, IsDisabledBoss)) report.BossDisabledSeconds += 1. / StepsPerSecond;
    report.PeakEnemyCount = std::max(report.PeakEnemyCount, int(enemies.size()));
}

void LevelObserver::ObserveHero() {
    const Player& player = *GetPlayer();
    report.MinHealth = std::min(report.MinHealth, int(100 * player.Hp / player.MaxHp));
    report.HeroLevel = player.Level;
    report.Kills = std::max(report.Kills, Live::Level.Kill);  // the end of the level resets this counter
}
