/*
 * Tests the player's hero: aiming, experience, giant form, walking against obstacles, and death
 * with revival. Tests of plain values use a bare Player component from CreatePlayer, while those
 * that need the body or the light instantiate the player prefab after loading screens and
 * templates. SteerAgainstObstacle expects the scene to contain the obstacle already, and returns
 * where the hero ends up.
 */
#include "battle/fighters/Player.h"

#include "engine/Step.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "save/Tuning.h"
#include "save/player/Artifact.h"
#include "save/player/Stats.h"
#include "tests/support/Profile.h"
#include "tests/support/Templates.h"

namespace {
// Creates a player in an empty world. The player has the maximum level, so that no level-up interferes.
Player& CreatePlayer() {
    World::ReplaceScene("test");
    Player& player = World::GetScene().AddChild("hero").AddComponent<Player>();
    player.Hp = player.MaxHp = 100;
    player.SpeedMove.Base = 4;
    // Levels are used as indexes into LevelUp, so the last one is its size minus one.
    player.Level = int(Tuning().LevelUp.size()) - 1;
    return player;
}
}  // namespace

TEST_F(Profile, RootedPlayersCanStillAim) {
    Player& player = CreatePlayer();
    // The hold keeps the player rooted until the end of the test.
    ScopedHold rooted = player.Rooted.SetTemporarily();
    for (float angle : {90.f, -45.f}) {
        player.SteerDirection = Direction::FromDegrees(angle);
        StepWorld();
        EXPECT_FLOAT_EQ(player.GetWeaponAngle(), angle);
    }
    EXPECT_EQ(player.Position(), Point());
}

TEST_F(Profile, ArtifactsAndStarsIncreaseExperience) {
    Player& player = CreatePlayer();
    Save::Artifact.LevelArtifactDic[Base::GetArtifact(ArtifactBuffType::Exp).Id] = 10;
    float bonus = Utils::GetArtifactBuff(ArtifactBuffType::Exp);
    ASSERT_GT(bonus, 0);
    player.GainExp(1000);
    EXPECT_EQ(player.Progress, int((1 + bonus) * 1000));
    player.Progress = 0;
    player.StatStar[StarType::Exp] = .5f;
    player.GainExp(1000);
    // The bonuses add up instead of multiplying. With an artifact bonus of .2, the result is 1.7 *
    // 1000 = 1700 and not 1.2 * 1.5 * 1000 = 1800.
    EXPECT_EQ(player.Progress, int((1.5f + bonus) * 1000));
    player.StatStar.clear();

    // Rounding must not remove the bonus from small amounts of experience.
    player.Progress = 0;
    player.Level = 50;
    // With a bonus of .2, each kill is worth 2.4. Cutting that to 2 every time would give 200 in
    // the end instead of 240, far outside the tolerance.
    for (int kill = 0; kill < 100; kill++) player.GainExp(2);
    EXPECT_NEAR(player.Progress, (1 + bonus) * 200, 1.5);
}

TEST_F(Profile, GiantFormNeverMakesAHeroSmaller) {
    Player& player = CreatePlayer();
    player.giantation = &player.Owner().AddChild("giantation");
    for (float size : {1.f, 2.f}) {
        player.SetSize(size);
        player.BecomeGiant(1, 1.5f);
        // A hero of size 1 grows to 1.5, but one of size 2 stays at 2. Ending the form must
        // restore the original size in both cases.
        EXPECT_FLOAT_EQ(player.Size, std::max(size, 1.5f));
        player.EndGiantForm();
        EXPECT_FLOAT_EQ(player.Size, size);
    }
}

// Places the player's hero above an obstacle, and lets the player steer down for a while. Returns the hero's position.
static Point SteerAgainstObstacle(float startX) {
    auto& player = *Template::Find("Prefabs/Player")->Instantiate(World::GetScene()).GetComponent<Player>();
    player.Set();
    player.SpeedMove.Base = 3;
    player.Owner().Position = {startX, 1};
    player.SteerDirection = Direction(Vec{0, -1});
    // 90 steps are 1.5 seconds, in which a free hero with speed 3 would get from y = 1 to -3.5.
    for (int step = 0; step < 90; step++) StepWorld();
    return player.Position();
}

// A player who steers straight against the middle of a tree or fence must not stand still there.
TEST_F(Profile, HeroWalksAroundSingleObjects) {
    LoadScreens();
    LoadBattleTemplates();
    for (const char* obstacle : {"Map/Oak", "Map/Rock", "Map/Sandbags", "Map/Fence", "Map/Windmill"}) {
        for (float startX : {0.f, .1f, -.1f}) {
            World::ReplaceScene("test");
            Pool::Spawn(*Template::Find(obstacle), World::GetScene());
            const Point position = SteerAgainstObstacle(startX);
            // The obstacle is at y = 0, so a hero at or below that has got past its middle.
            EXPECT_LE(position.Y, 0) << obstacle << ", start at " << startX;
            // The product is negative only if the hero ended on the other side than he started.
            // For a start at 0 it is 0, so either way is accepted.
            EXPECT_GE(position.X * startX, 0) << obstacle << ": the hero takes the shorter way";
        }
    }
}

TEST_F(Profile, WallsStopTheHero) {
    LoadScreens();
    LoadBattleTemplates();
    World::ReplaceScene("test");
    auto& wall = World::GetScene().AddChild("wall").AddComponent<RectCollider>();
    // The hero meets the wall in its middle, 1.5 units from either end. Unlike the single objects
    // above, it must hold him back.
    wall.Size = {3, .8f};
    wall.Layer = LayerInt::Object;
    EXPECT_GT(SteerAgainstObstacle(/*startX=*/0).Y, 0);
}

TEST_F(Profile, LightAroundTheHeroDisappearsUntilTheRevival) {
    LoadScreens();
    LoadBattleTemplates();
    World::ReplaceScene("test");
    auto& player = *Template::Find("Prefabs/Player")->Instantiate(World::GetScene()).GetComponent<Player>();
    player.Set();
    const Object& light = *player.Owner().Find("halo");
    EXPECT_TRUE(light.IsActive());
    player.Die(nullptr);
    // There is no step after the death, so the light has to go out immediately.
    EXPECT_FALSE(light.IsActive());
    player.Revive(0, 1);
    StepWorld();
    EXPECT_TRUE(light.IsActive());
}
