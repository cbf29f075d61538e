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
        Skills = {{.Action = [this] { return DigIn(); }}};
    }

    Routine PlaySpawnAnimation() override {
        const GameConfig& config = Tuning();
        content->SetActive(false);
        Point position = GetFreePositionAround(GetTargetPosition(), config.RadiusSkill1EnemyMiner);
        Hold marker = Pool::KeepSpawned(SpawnMarker(*alertPrb, position));
        co_await Seconds(config.TimeAlertSkill1EnemyMiner);
        marker.Release();
        Owner().SetWorldPosition(position);
        content->SetActive(true);
        TriggerBlast(objExplode, position, config.PerDmgSkill1EnemyMiner);
        co_await SkilledEnemy::PlaySpawnAnimation();
        Skills.front().StartCooldown(config.CooldownSkill1EnemyMiner);
    }

private:
    Routine DigIn() {
        ClearStatusEffects();
        SetAllCollidersEnabled(false);
        co_await PlayAnimation("Hide");
        Hide();
        co_await Seconds(Tuning().TimeDownSkill1EnemyMiner);
        TelePort(Position());
    }
};
COMPONENT(EnemyMiner, SkilledEnemy)
