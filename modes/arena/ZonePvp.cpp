#include "modes/arena/ZonePvp.h"

#include "battle/fight/Factory.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Player.h"
#include "content/arena/Arena.h"
#include "engine/view/DrawWorld.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"
#include "modes/shared/FighterDrawOrder.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/run/Level.h"

COMPONENT(ZonePvp);

void ZonePvp::OnWake() {
    Live::ZonePvp.Clear();
    Listen(On::RunGame, &ZonePvp::RunGame);
}

void ZonePvp::RunGame() {
    for (const WavePvpEntity& wave : Base::ZonePvp) Run(SpawnWave(wave), TimingTag::Zone);
}

Routine ZonePvp::SpawnWave(WavePvpEntity wave) {
    co_await Seconds(wave.Delay);
    Live::ZonePvp.MaxAmount = std::max(Live::ZonePvp.MaxAmount, wave.MaxAmount);
    while (true) {
        while (GetUsedSpawnCapacity() >= Live::ZonePvp.MaxAmount) co_await NextStep();
        SpawnEnemy(MathExtension::Random(wave.IdEnemy));
        co_await Seconds(wave.IntervalSpawn);
    }
}

void ZonePvp::SpawnEnemy(int enemyId) {
    const bool isThief = enemyId == ThiefId;
    const Vec distanceRange = isThief ? Tuning().RadiusSpawnEnemyThefPvp : Tuning().RadiusSpawnEnemyPvp;
    const RankPvPEntity& playerRank = Base::GetRankForPoints(Save::Tournament.Point);
    const Point position = GetFreePositionAround(GetPlayer()->Position(), distanceRange);
    Factory::GetCurrent()->SpawnEnemy(enemyId, position, playerRank.HpBonus, playerRank.DmgBonus);
}

// Updates the draw order of monsters in each step, because it depends on the player's size.
void ZonePvp::LateUpdate() {
    constexpr float monsterSize = 1;  // a hero of normal size has the same size
    for (Enemy* monster : Factory::GetCurrent()->GetLivingEnemies())
        monster->GetComponent<SortingGroup>()->Order = GetFighterDrawOrder(monsterSize);
}

int ZonePvp::GetUsedSpawnCapacity() {
    int capacity = 0;
    for (const Enemy* enemy : Factory::GetCurrent()->GetLivingEnemies()) capacity += enemy->Entity->Capacity;
    return capacity;
}

void ZonePvp::Clear() { Factory::GetCurrent()->Clear(); }
