// Adds the script command `measure run`, which reports on a run of the campaign.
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

constexpr int LongestWait = 120;   // seconds between two levels
constexpr int LongestLevel = 600;  // seconds; a longer level counts as lost
constexpr int StepsPerPicture = 120;
constexpr float Near = 3;  // distance to the hero

// Returns the value below which this share of the times lies.
double Quantile(std::vector<double> times, double share) {
    if (times.empty()) return 0;
    std::ranges::sort(times);
    return times[size_t(share * double(times.size() - 1))];
}

int Clearings() { return int(On::ClearWave.Posts + On::BonusStage.Posts + On::WinGame.Posts); }
bool IsRunOver() { return On::WinGame.Posts + On::LoseGame.Posts > 0; }

bool IsHeldBoss(const Enemy* enemy) {
    return enemy->Entity->Rarity == MonsterRarity::Boss && (enemy->IsFrozen() || enemy->IsStunned());
}

// Observes the current level until it is cleared or lost.
LevelReport WatchLevel() {
    const LevelEntity& level = ZoneLevels::S()->GetLevel();
    LevelReport report{.Level = level.Id, .HasBoss = level.Mission.Type == MissionType::KillBoss};
    int clearings = Clearings();
    auto falls = On::DieHero.Posts;
    std::vector<double> steps, pictures;
    double alive = 0, near = 0;
    while (!report.IsCleared && !IsRunOver() && steps.size() < LongestLevel * StepsPerSecond) {
        double step = MeasureCpuMilliseconds([] { Script::RunFor(1. / StepsPerSecond); });
        report.IsCleared = Clearings() > clearings;
        if (Time::IsPaused()) continue;
        steps.push_back(step);
        if (!Script::SkipsScreenshots && steps.size() % StepsPerPicture == 0) {
            MeasureFrameTime();  // renders new pictures first, which would otherwise slow down the measured frame
            pictures.push_back(MeasureFrameTime());
        }

        const Player& player = *Player::S();
        std::vector<Enemy*> living = Factory::S()->GetLivingEnemies();
        alive += double(living.size());
        for (const Enemy* enemy : living) near += Distance(enemy->Position(), player.Position()) < Near;
        if (std::ranges::any_of(living, IsHeldBoss)) report.HeldSeconds += 1. / StepsPerSecond;
        report.PeakAlive = std::max(report.PeakAlive, int(living.size()));
        report.LeastHealth = std::min(report.LeastHealth, int(100 * player.Hp / player.MaxHp));
        report.HeroLevel = player.Level;
        report.Kills = std::max(report.Kills, Live::Level.Kill);
    }
    double count = double(std::max<size_t>(steps.size(), 1));
    report.Seconds = count / StepsPerSecond;
    report.MeanAlive = alive / count;
    report.MeanNear = near / count;
    report.Deaths = int(On::DieHero.Posts - falls);
    report.MeanStep = std::accumulate(steps.begin(), steps.end(), 0.) / count;
    report.UsualStep = Quantile(steps, .999);
    report.SlowestStep = Quantile(steps, 1);
    report.Picture = Quantile(pictures, .5);
    return report;
}

void MeasureRun(ScriptWords&) {
    std::puts(LevelReport::HeaderLine);
    for (;;) {
        auto begun = On::RunGame.Posts;
        auto goesOn = [&] { return ScriptResult{On::RunGame.Posts > begun || IsRunOver(), ""}; };
        if (!Script::WaitUntil(goesOn, LongestWait).IsTrue) throw ScriptError{"no level begins"};
        if (IsRunOver()) return;
        LevelReport report = WatchLevel();
        std::puts(report.ToLine().c_str());
        if (!report.IsCleared) return;
    }
}
const ScriptCommand measure("measure run",
                            "waits until the first run is won or lost, and prints the course of each level",
                            MeasureRun);
}  // namespace
