#include "modes/dailyboss/DailyBossGameManager.h"
#include "tests/battle/enemies/Sparring.h"

namespace {
constexpr int boss = 20, elite = 104, minion = 6;

// Spawns a boss, an elite and a normal enemy.
class DailyBossTest : public Sparring {
protected:
    DailyBossTest() {
        enemies = {&Spawn(boss, {0, 9}), &Spawn(elite, {-7, 7}), &Spawn(minion, {7, 7})};
        EXPECT_TRUE(Within(3, [&] { return std::ranges::all_of(enemies, &Enemy::IsFighting); }));
    }

    DailyBossGameManager hunt;
    std::vector<Enemy*> enemies;
};

void OpenHunt() {
    LoadScreens();
    LoadTemplates("assets/scenes");
    World::ReplaceScene("hunt");
    Template::Find("Scene/3112")->Instantiate(World::GetScene());
    StepWorld();
}
}  // namespace

TEST_F(DailyBossTest, NuclearHitDealsItsExactDamageToAllEnemies) {
    tuning.PerDmgNuclear = 3;
    hunt.ApplyNuclearExplosion({.Value = 10});
    for (Enemy* enemy : enemies) EXPECT_FLOAT_EQ(enemy->MaxHp - enemy->Hp, 10) << enemy->Entity->Id;
}

TEST_F(DailyBossTest, FreezeIncludesLaterEnemiesButEndsForAllAtOnce) {
    hunt.FreezeOpponents(*hero->GetComponent<Player>(), 3);
    Pass(.5);
    enemies.push_back(&Spawn(elite, {0, -9}));
    Pass(2.2);
    for (Enemy* enemy : enemies) EXPECT_TRUE(enemy->IsFrozen()) << enemy->Entity->Id;
    Pass(.7);
    for (Enemy* enemy : enemies) EXPECT_FALSE(enemy->IsFrozen()) << enemy->Entity->Id;
}

TEST_F(Sparring, ShowsTheNameOfTheHeroInTheHunt) {
    OpenHunt();
    ASSERT_TRUE(GetPlayer());
    EXPECT_TRUE(GetPlayer()->nameHero->IsActive());
    EXPECT_EQ(GetPlayer()->nameHero->GetShownText(), "You");
}

TEST_F(Sparring, KilledBossesFlyIntoTheProgressBar) {
    OpenHunt();
    On::DieEnemy.Post({.Id = boss});
    On::DieHero.Post({});
    float size = 0;                                                // size of the icon just before it disappears
    for (int step = 0; step < 5 * Time::StepsPerSecond; step++) {  // counts steps, because the battle's clock is paused
        StepWorld();
        for (Object* flying : All("BossAvatar-Prefab")) size = flying->Scale.X;
    }
    EXPECT_GT(size, 0);
    EXPECT_LT(size, .5f);
}
