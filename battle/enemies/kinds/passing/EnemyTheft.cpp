#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "battle/map/Breakable.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// Carries a sack out of which something falls whenever he has lost enough health. Then he takes to his heels; who lets
// him live too long sees him no more.
class EnemyTheft : public Enemy {
public:
    Object *effIdle = nullptr, *effRun = nullptr;  // seen while he stands, and while he runs away
    FIELDS(effIdle, effRun)

    void Set() override {
        alarm = false;
        Enemy::Set();
        mark = Hp;
        RunParallelAction(GetAway());
    }
    bool SetStatus(HumanStatus status) override {
        bool changed = Enemy::SetStatus(status);
        effIdle->SetActive(Status == HumanStatus::Idle);
        return changed;
    }

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        sack = {t.CoinEnemyTheft, t.PerHpEnemyTheft, t.DiamondEnemyTheft, t.RarityDropEnemyTheft};
    }
    void OnDamaged() override {
        effIdle->SetActive(false);
        float share = MaxHp * Tuning().LimitAlarmEnemyTheft;
        if (mark - Hp < share) return;
        mark -= share;
        BattleRules::S().DropLoot(sack.DrawLoot(), Position(), {.Offset = Vec{0, .6f}});
        if (!IsDead() && !alarm) RunAction(TakeFlight());
    }
    Vec GetTeleportDistance() const override {
        return BattleRules::S().HasSmallField ? Tuning().RadiusSpawnEnemyThefPvp : Tuning().RadiusSpawnEnemyThef;
    }

private:
    Routine TakeFlight() {
        alarm = true;
        ClearStatusEffects();
        SetTangible(false);
        co_await sa->Play("Alarm");
        SetTangible(true);
        Point goal = GetFreePositionAround(Position(), Tuning().RandomRangeEnemyTheft);
        Hold dust = ShowWhileHeld(*effRun);
        SetStatus(HumanStatus::Move);
        // A place close to a wall is out of his reach, so he runs no farther than it was away.
        constexpr float near = .2f;
        for (float left = Distance(Position(), goal); left > near && Distance(Position(), goal) > near;) {
            left -= StepTowards(goal);
            co_await NextStep();
        }
        alarm = false;
    }
    Routine GetAway() {
        co_await Seconds(Tuning().ExitEnemyTheft);
        EndOwnLife("Escape");
    }

    Breakable::Content sack;
    bool alarm = false;  // he knows that it gets dangerous
    float mark = 0;      // of health, from which the next loss counts
};
COMPONENT(EnemyTheft, Enemy)
