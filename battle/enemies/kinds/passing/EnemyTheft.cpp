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
    Object *effIdle = nullptr, *effRun = nullptr;  // effects while the thief stands and while it runs away
    FIELDS(effIdle, effRun)

    void StartNewLife() override {
        Enemy::StartNewLife();
        previousDropLimit = Hp;
        RunParallelAction(EscapeAfterTimeout());
    }
    bool SetStatus(HumanStatus status) override {
        const bool hasChanged = Enemy::SetStatus(status);
        effIdle->SetActive(Status == HumanStatus::Idle);
        return hasChanged;
    }

protected:
    void OnWake() override {
        const GameConfig& config = Tuning();
        carriedLoot = {.Coin = config.CoinEnemyTheft,
                       .Hp = config.PerHpEnemyTheft,
                       .Diamond = config.DiamondEnemyTheft,
                       .Weights = config.RarityDropEnemyTheft};
    }

    void OnDamaged() override {
        effIdle->SetActive(false);  // until the thief stands still again
        const float healthPerDrop = MaxHp * Tuning().LimitAlarmEnemyTheft;
        const bool isDropDue = previousDropLimit - Hp >= healthPerDrop;
        if (!isDropDue) return;
        previousDropLimit -= healthPerDrop;  // if a strong hit passes several limits, the next hits drop the rest
        DropLoot();
        if (!IsDead() && !isFleeing) RunAction(Flee());
    }

    Vec GetMinMaxTeleportDistance() const override {
        return BattleRules::GetCurrent().HasSmallBattlefield ? Tuning().RadiusSpawnEnemyThefPvp
                                                             : Tuning().RadiusSpawnEnemyThef;
    }

private:
    void DropLoot() {
        constexpr Vec dropOffset{0, .6f};
        BattleRules::GetCurrent().DropLoot(carriedLoot.PickRandomLoot(), Position(), {.Offset = dropOffset});
    }

    Routine Flee() {
        ScopedHold fleeingHold = isFleeing.SetTemporarily();
        ClearStatusEffects();
        SetAllCollidersEnabled(false);  // the thief cannot be hit while it cries out
        co_await PlayAnimation("Alarm");
        SetAllCollidersEnabled(true);
        co_await RunTo(GetFreePositionAround(Position(), Tuning().RandomRangeEnemyTheft));
    }

    // Runs towards `goal`, but not farther than the length of the straight line to `goal`. So the thief stops before
    // `goal` if it has to run around a wall.
    Routine RunTo(Point goal) {
        constexpr float tolerance = .2f;
        ScopedHold trailHold = ShowTemporarily(*effRun);
        SetStatus(HumanStatus::Move);
        float remainingDistance = Distance(Position(), goal);
        auto hasReachedGoal = [&] { return Distance(Position(), goal) <= tolerance; };
        while (remainingDistance > tolerance && !hasReachedGoal()) {
            remainingDistance -= StepTowards(goal);
            co_await NextStep();
        }
    }

    Routine EscapeAfterTimeout() {
        co_await Seconds(Tuning().ExitEnemyTheft);
        EscapeOrExplode(/*animation=*/"Escape");
    }

    Breakable::Content carriedLoot;
    HeldFlag isFleeing;
    float previousDropLimit = 0;  // the health at which the latest loot was due; at first, the full health
};
COMPONENT(EnemyTheft, Enemy);
