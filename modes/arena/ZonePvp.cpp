#include "modes/arena/ZonePvp.h"

#include "battle/fight/Factory.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Player.h"
#include "content/arena/Arena.h"
#include "engine/view/DrawWorld.h"
#include "framework/Draws.h"
#include "framework/TimingTag.h"
#include "modes/shared/Stature.h"
#include "save/Tuning.h"
#include "save/events/Tournament.h"
#include "save/run/Level.h"

COMPONENT(ZonePvp)

void ZonePvp::OnWake() {
    Live::ZonePvp.Clear();
    Listen(On::RunGame, &ZonePvp::RunGame);
}

void ZonePvp::RunGame() {
    for (const WavePvpEntity& wave : Base::ZonePvp) Run(Wave(wave), TimingTag::Zone);
}

Routine ZonePvp::Wave(WavePvpEntity wave) {
    co_await Seconds(wave.Delay);
    Live::ZonePvp.MaxAmount = std::max(Live::ZonePvp.MaxAmount, wave.MaxAmount);
    for (;;) {
        while (Load() >= Live::ZonePvp.MaxAmount) co_await NextStep();
        Spawn(MathExtension::Random(wave.IdEnemy));
        co_await Seconds(wave.IntervalSpawn);
    }
}

void ZonePvp::Spawn(int id) {
    Vec distance = id == ThiefId ? Tuning().RadiusSpawnEnemyThefPvp : Tuning().RadiusSpawnEnemyPvp;
    const RankPvPEntity& bracket = Base::GetRankForPoints(Save::Tournament.Point);
    Point where = FreePlaceAround(Player::S()->Position(), distance);
    Factory::S()->SpawnEnemy(id, where, bracket.HpBonus, bracket.DmgBonus);
}

// He grows and shrinks while they live.
void ZonePvp::LateUpdate() {
    for (Enemy* monster : Factory::S()->Living()) monster->Get<SortingGroup>()->Order = OrderAmongFighters(1);
}

int ZonePvp::Load() {
    int load = 0;
    for (const Enemy* enemy : Factory::S()->Living()) load += enemy->Entity->Capacity;
    return load;
}

void ZonePvp::Clear() { Factory::S()->Clear(); }
