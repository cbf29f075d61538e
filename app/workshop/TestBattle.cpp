#include "app/workshop/TestBattle.h"

#include "app/Assets.h"
#include "battle/campaign/ZoneLevels.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/map/Drops.h"
#include "engine/App.h"
#include "engine/Step.h"
#include "engine/base/Files.h"
#include "engine/base/RandomStream.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/Scene.h"
#include "engine/world/World.h"
#include "framework/Events.h"

namespace {
// A shot that flies straight ahead and returns to its start when it is far away.
class TestShot : public Component {
public:
    float Speed = 10;
    FIELDS(Speed)

private:
    void OnStart() override { from = Owner().Position; }
    void Update() override {
        Owner().Position += Direction::FromDegrees(Owner().Rotation) * (Speed * Time::Delta());
        if (Distance(from, Owner().Position) > 12) Owner().Position = from;
    }
    Point from;
};
COMPONENT(TestShot)

// Starts the game, unless it is running, and waits until everything is loaded.
void BeginGame() {
    if (App::IsRunning()) return;
    LoadAssets();
    App::Start(GetSessionFolder(), "Splash");
    while (On::LoadSuccess.Posts == 0) StepWorld();
}
}  // namespace

void StartTestBattle() {
    BeginGame();
    Scenes::Load("0");
    for (int i = 0; i < 10; i++) StepWorld();
    On::RunGame.Post();
    ZoneLevels::S()->EndLevel();
    Factory::S()->Clear();
    static Hold unharmed;
    unharmed = Player::S()->Immune.Acquire();
}

void StartCrowdedTestBattle(int enemyCount) {
    SeedRandom(1);  // makes the crowd the same each time
    StartTestBattle();
    Player& player = *Player::S();
    auto around = [&](float nearest) {
        Vec away = WorldRandom().NextPointInCircle() * std::sqrt(float(enemyCount));
        return player.Position() + away + Direction(away) * nearest;
    };
    constexpr float unbeatable = 1e6f;
    for (int i = 0; i < enemyCount; i++) Factory::S()->SpawnEnemy(i % 8, around(1), unbeatable);
    for (int i = 0; i < enemyCount; i++) Drops::Spawn(LootData(LootType::Exp1), around(4));
    for (int i = 0; i < enemyCount / 3; i++) {
        Object& shot = Pool::Spawn(*Template::Find("TestShot"), World::GetScene());
        shot.Position = around(0);
        shot.Rotation = 360 * WorldRandom().NextFraction();
    }
}
