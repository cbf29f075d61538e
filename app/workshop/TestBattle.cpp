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
// A shot that flies straight ahead and jumps back to its start when it is far away.
class TestShot : public Component {
public:
    float Speed = 10;
    FIELDS(Speed)

private:
    void OnStart() override { start = Owner().Position; }
    void Update() override {
        Owner().Position += Direction::FromDegrees(Owner().Rotation) * (Speed * Time::Delta());
        constexpr float maxDistance = 12;
        if (Distance(start, Owner().Position) > maxDistance) Owner().Position = start;
    }
    Point start;
};
COMPONENT(TestShot)

// Starts the game if it is not running, and waits until everything is loaded.
void StartGame() {
    if (App::IsRunning()) return;
    LoadAssets();
    App::Start(GetSessionTemporaryFolder(), "Splash");
    while (On::LoadSuccess.PostCount == 0) StepWorld();
}
}  // namespace

void StartTestBattle() {
    StartGame();
    Scenes::Load("0");
    constexpr int stepsUntilReady = 10;
    for (int i = 0; i < stepsUntilReady; i++) StepWorld();
    On::RunGame.Post();
    ZoneLevels::GetCurrent()->EndLevel();
    Factory::GetCurrent()->Clear();
    static Hold immunity;
    immunity = Player::S()->Immune.SetTemporarily();
}

void StartCrowdedTestBattle(int enemyCount) {
    SeedRandomGenerators(1);  // makes the enemies' positions the same in each run
    StartTestBattle();
    Player& player = *Player::S();
    auto getRandomPosition = [&](float minDistance) {
        Vec offset = GetGameplayRandom().NextPointInUnitCircle() * std::sqrt(float(enemyCount));
        return player.Position() + offset + Direction(offset) * minDistance;
    };
    constexpr float health = 1e6f;
    constexpr int enemyKinds = 8;
    for (int i = 0; i < enemyCount; i++)
        Factory::GetCurrent()->SpawnEnemy(i % enemyKinds, getRandomPosition(1), health);
    for (int i = 0; i < enemyCount; i++) Drops::SpawnLoot(LootData(LootType::Exp1), getRandomPosition(4));
    for (int i = 0; i < enemyCount / 3; i++) {
        Object& shot = Pool::Spawn(*Template::Find("TestShot"), World::GetScene());
        shot.Position = getRandomPosition(0);
        shot.Rotation = 360 * GetGameplayRandom().NextFraction();
    }
}
