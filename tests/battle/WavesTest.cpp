#include "battle/campaign/ZoneLevels.h"
#include "save/run/Zone.h"
#include "tests/battle/enemies/Sparring.h"

namespace {
constexpr int walker = 0, elite = 104, seconds = 6;

// Runs a level with a time limit.
class Waves : public Sparring {
protected:
    void Begin(const std::vector<WaveEntity>& waves) {
        Base::Zone.RestoreAndModifyRows([&](ZoneEntity& zone) {
            zone.Level.RestoreAndModifyRows([&](LevelEntity& level) {
                level.Mission = {.Type = MissionType::Time, .Seconds = seconds};
                level.Wave = {};
                for (const WaveEntity& wave : waves) level.Wave.GetOrAdd(int(&wave - waves.data()), wave);
            });
        });
        Live::Zone.SetLevel(1);
        Object& map = World::GetScene().AddChild("map");
        map.SetActive(false);
        map.AddComponent<WaveSpawner>().posBoss = &map;
        levels = &map.AddComponent<ZoneLevels>();
        levels->boxes = &map.AddChild("boxes");
        levels->boxPrbs = Template::Find("Prefabs/Box");
        map.SetActive(true);
        On::RunGame.Post();
    }
    ~Waves() override {
        Live::Zone.Clear();
        Base::Zone.RestoreAndModifyRows([](ZoneEntity&) {});
    }
    int Count(MonsterRarity rarity) { return factory->CountLivingEnemies(rarity); }
    int CountEnemiesWithBonus() {
        return int(std::ranges::count_if(factory->GetLivingEnemies(), [](Enemy* enemy) { return enemy->HpBonus > 0; }));
    }

    ZoneLevels* levels = nullptr;
};
}  // namespace

TEST_F(Waves, NothingSpawnsAfterTheTimeLimitWhileAnEliteIsAlive) {
    Begin({{.IdEnemy = {elite}, .MaxAmount = {1}, .WaveTime = {0, seconds}},
           {.IdEnemy = {walker}, .MaxAmount = {1}, .WaveTime = {0, seconds}}});
    ASSERT_TRUE(Within(1, [&] { return Count(MonsterRarity::Elite) == 1; }));
    On::StopNuclear.Post();  // enemies spawn again after a nuclear explosion, even if the elite is alive
    ASSERT_TRUE(Within(seconds - 2, [&] { return Count(MonsterRarity::Normal) == 1; }));
    Pass(seconds);
    EXPECT_FALSE(levels->IsMissionComplete());
    EXPECT_FALSE(Within(5, [&] { return Count(MonsterRarity::Normal) > 0; }));

    factory->GetLivingEnemies().front()->Die(nullptr);
    EXPECT_TRUE(levels->IsMissionComplete());
}

TEST_F(Waves, WavesWithTheSameEnemyHaveSeparateLimits) {
    Begin({{.IdEnemy = {walker}, .MaxAmount = {2}, .WaveTime = {0, seconds}, .HpBounus = 4},
           {.IdEnemy = {walker}, .MaxAmount = {9}, .WaveTime = {0, seconds}}});
    Pass(1);
    ASSERT_EQ(CountEnemiesWithBonus(), 2);
    ASSERT_EQ(Count(MonsterRarity::Normal), 9);
    for (Enemy* enemy : factory->GetLivingEnemies())
        if (enemy->HpBonus > 0) enemy->Die(nullptr);
    Pass(1);
    EXPECT_EQ(CountEnemiesWithBonus(), 2);
    EXPECT_EQ(Count(MonsterRarity::Normal), 11) << "each death makes room in all waves with this enemy";
}

TEST_F(Waves, SurvivorsCountTowardsTheLimitOfTheNextWave) {
    constexpr int next = 2;
    Begin({{.IdEnemy = {walker}, .MaxAmount = {3}, .WaveTime = {0, next - 1}},
           {.IdEnemy = {walker}, .MaxAmount = {5}, .WaveTime = {next, seconds}}});
    Pass(next - .1);
    ASSERT_EQ(Count(MonsterRarity::Normal), 3);
    Pass(2);
    EXPECT_EQ(Count(MonsterRarity::Normal), 5);
}
