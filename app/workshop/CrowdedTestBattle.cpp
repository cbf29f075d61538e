// Adds enemies, experience orbs and shots to the test battle, in rings around the player. The more enemies there are,
// the wider the rings become, so that the crowd has the same density.
#include "app/workshop/TestBattle.h"
#include "battle/fight/Factory.h"
#include "battle/fighters/Player.h"
#include "battle/map/Drops.h"
#include "engine/base/RandomStream.h"
#include "engine/base/Time.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"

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
COMPONENT(TestShot);

// Returns a random position in a ring around the player.
Point GetRandomPosition(float innerRadius, float ringWidth) {
    const Vec offset = GetGameplayRandomStream().NextPointInUnitCircle() * ringWidth;
    return GetPlayer()->Position() + offset + Direction(offset) * innerRadius;
}

void SpawnImmortalEnemies(int count, float ringWidth) {
    constexpr float innerRadius = 1;
    constexpr float healthBonus = 1e6f;  // too much health to die
    constexpr int enemyTypeCount = 8;
    for (int i = 0; i < count; i++)
        Factory::GetCurrent()->SpawnEnemy(i % enemyTypeCount, GetRandomPosition(innerRadius, ringWidth), healthBonus);
}

void SpawnExperienceOrbs(int count, float ringWidth) {
    constexpr float innerRadius = 4;
    for (int i = 0; i < count; i++)
        Drops::SpawnLoot(LootData(LootType::Exp1), GetRandomPosition(innerRadius, ringWidth));
}

void SpawnShots(int count, float ringWidth) {
    constexpr float innerRadius = 0;
    for (int i = 0; i < count; i++) {
        Object& shot = Pool::Spawn(*Template::Find("TestShot"), World::GetScene());
        shot.Position = GetRandomPosition(innerRadius, ringWidth);
        shot.Rotation = 360 * GetGameplayRandomStream().NextFraction();
    }
}
}  // namespace

void StartCrowdedTestBattle(int enemyCount) {
    SeedRandomGenerators(1);  // makes the positions the same in each run
    StartTestBattle();
    const float ringWidth = std::sqrt(float(enemyCount));
    SpawnImmortalEnemies(enemyCount, ringWidth);
    SpawnExperienceOrbs(enemyCount, ringWidth);
    SpawnShots(enemyCount / 3, ringWidth);
}
