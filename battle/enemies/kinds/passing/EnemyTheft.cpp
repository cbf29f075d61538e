#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/RandomPositions.h"
#include "battle/map/Breakable.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// A thief that drops loot and runs away whenever it has lost enough health. It escapes if the hero does not kill it in
// time.
class EnemyTheft : public Enemy {
public:
    Object *effIdle = nullptr, *effRun = nullptr;  // effects while it stands and while it runs away
    FIELDS(effIdle, effRun)

    void Set() override {
        isFleeing = false;
        Enemy::Set();
        healthMark = Hp;
        RunParallelAction(EscapeAfterTimeout());
    }
    bool SetStatus(HumanStatus status) override {
        bool changed = Enemy::SetStatus(status);
        effIdle->SetActive(Status == HumanStatus::Idle);
        return changed;
    }

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        carriedLoot = {config.CoinEnemyTheft, config.PerHpEnemyTheft, config.DiamondEnemyTheft,
                       config.RarityDropEnemyTheft};
    }
    void OnDamaged() override {
        effIdle->SetActive(false);
        float dropThreshold = MaxHp * Tuning().LimitAlarmEnemyTheft;
        if (healthMark - Hp < dropThreshold) return;
        healthMark -= dropThreshold;
        BattleRules::GetCurrent().DropLoot(carriedLoot.PickRandomLoot(), Position(), {.Offset = Vec{0, .6f}});
        if (!IsDead() && !isFleeing) RunAction(Flee());
    }
    Vec GetTeleportDistanceRange() const override {
        return BattleRules::GetCurrent().HasSmallBattlefield ? Tuning().RadiusSpawnEnemyThefPvp
                                                             : Tuning().RadiusSpawnEnemyThef;
    }

private:
    Routine Flee() {
        isFleeing = true;
        ClearStatusEffects();
        SetAllCollidersEnabled(false);
        co_await PlayAnimation("Alarm");
        SetAllCollidersEnabled(true);
        Point goal = GetFreePositionAround(Position(), Tuning().RandomRangeEnemyTheft);
        Hold trailHold = ShowTemporarily(*effRun);
        SetStatus(HumanStatus::Move);
        // Also limits the total distance, because a wall may block the way to the goal.
        constexpr float tolerance = .2f;
        float remainingDistance = Distance(Position(), goal);
        while (remainingDistance > tolerance && Distance(Position(), goal) > tolerance) {
            remainingDistance -= StepTowards(goal);
            co_await NextStep();
        }
        isFleeing = false;
    }
    Routine EscapeAfterTimeout() {
        co_await Seconds(Tuning().ExitEnemyTheft);
        EndLifeWithoutKill("Escape");
    }

    Breakable::Content carriedLoot;
    bool isFleeing = false;
    float healthMark = 0;  // health from which the next loss is measured
};
COMPONENT(EnemyTheft, Enemy)
