#include "battle/enemies/SkilledEnemy.h"
#include "battle/fight/RandomPositions.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

// Digs himself in, and bursts out of the ground beside the hero. A mark shows where.
class EnemyMiner : public SkilledEnemy {
public:
    const Template *alertPrb = nullptr, *objExplode = nullptr;
    FIELDS(alertPrb, objExplode)

protected:
    void OnWake() override {
        Skills = {{.Action = [this] { return Burrow(); }}};
    }

    Routine Appear() override {
        const GameConfig& t = Tuning();
        content->SetActive(false);
        Point out = GetFreePositionAround(GetTargetPosition(), t.RadiusSkill1EnemyMiner);
        Hold mark = Pool::ReleaseWithHold(SpawnMarker(*alertPrb, out));
        co_await Seconds(t.TimeAlertSkill1EnemyMiner);
        mark.Release();
        Owner().SetWorldPosition(out);
        content->SetActive(true);
        TriggerBlast(objExplode, out, t.PerDmgSkill1EnemyMiner);
        co_await SkilledEnemy::Appear();
        Skills.front().StartCooldown(t.CooldownSkill1EnemyMiner);
    }

private:
    Routine Burrow() {
        ClearStatusEffects();
        SetTangible(false);
        co_await sa->Play("Hide");
        Hide();
        co_await Seconds(Tuning().TimeDownSkill1EnemyMiner);
        TelePort(Position());
    }
};
COMPONENT(EnemyMiner, SkilledEnemy)
