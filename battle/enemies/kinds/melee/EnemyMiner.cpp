#include "battle/enemies/SkilledEnemy.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// An enemy that digs itself in and breaks out of the ground close to the hero. A marker shows where the enemy will
// appear.
class EnemyMiner : public SkilledEnemy {
public:
    const Template *alertPrb = nullptr, *objExplode = nullptr;
    FIELDS(alertPrb, objExplode)

protected:
    void OnWake() override {
        Skills = {{.Action = [this] { return HideUnderground(); }}};
    }

    Routine PlaySpawnAnimation() override {
        content->SetActive(false);
        const Point exitPosition = GetFreePositionAround(GetTargetPosition(), Tuning().RadiusSkill1EnemyMiner);
        co_await ShowExitMarker(exitPosition);
        BreakOutOfGround(exitPosition);
        co_await SkilledEnemy::PlaySpawnAnimation();
        GetHidingSkill().StartCooldown(Tuning().CooldownSkill1EnemyMiner);
    }

private:
    Skill& GetHidingSkill() { return Skills.front(); }

    Routine ShowExitMarker(Point position) {
        ScopedHold marker = Pool::KeepSpawned(SpawnMarker(*alertPrb, position));
        co_await Seconds(Tuning().TimeAlertSkill1EnemyMiner);
    }

    void BreakOutOfGround(Point position) {
        Owner().SetWorldPosition(position);
        content->SetActive(true);
        TriggerBlast({.Area = objExplode, .Position = position, .DamageFactor = Tuning().PerDmgSkill1EnemyMiner});
    }

    Routine HideUnderground() {
        ClearStatusEffects();
        SetAllCollidersEnabled(false);
        co_await PlayAnimation("Hide");
        Hide();
        co_await Seconds(Tuning().TimeDownSkill1EnemyMiner);
        Reappear();
    }
};
COMPONENT(EnemyMiner, SkilledEnemy);
