#include "battle/enemies/SkilledEnemy.h"
#include "save/Tuning.h"

// An enemy that stamps on the ground in front of it.
class EnemyAthlete : public SkilledEnemy {
public:
    const Template* effSkill1 = nullptr;
    Object* transEffRumbling = nullptr;
    FIELDS(effSkill1, transEffRumbling)

protected:
    void OnWake() override {
        Skills = {{.FirstUseDelay = float(Tuning().StartSkill1EnemyAthlete),
                   .Cooldown = Tuning().CooldownSkill1EnemyAthlete,
                   .Condition = [this] { return CanAttack(); },
                   .Animation = "Skill1",
                   .OnStrike = [this] { StampOnGround(); }}};
    }
    void TelePort(Point position) override {
        SkilledEnemy::TelePort(position);
        Skill& stamp = Skills.front();
        stamp.StartCooldown();
    }

private:
    void StampOnGround() {
        const Point footPosition = transEffRumbling->WorldPosition();
        TriggerBlast({.Area = effSkill1, .Position = footPosition, .DamageFactor = Tuning().PerDmgSkillEnemyAthlete});
    }
};
COMPONENT(EnemyAthlete, SkilledEnemy);
