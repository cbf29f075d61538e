// Those who make the ground shake.
#include "battle/enemies/SkilledEnemy.h"
#include "engine/view/Puppet.h"
#include "save/Tuning.h"

// Stamps before his feet.
class EnemyAthlete : public SkilledEnemy {
public:
    const Template* effSkill1 = nullptr;
    Object* transEffRumbling = nullptr;
    FIELDS(effSkill1, transEffRumbling)

protected:
    void OnWake() override {
        Skills = {{.First = float(Tuning().StartSkill1EnemyAthlete),
                   .Cooldown = Tuning().CooldownSkill1EnemyAthlete,
                   .Wanted = [this] { return CanAttack(); },
                   .Do = [this] { return Swing("Skill1", [this] { Stamp(); }); }}};
    }

private:
    void Stamp() { Blast(effSkill1, transEffRumbling->WorldPosition(), Tuning().PerDmgSkillEnemyAthlete); }
};
COMPONENT(EnemyAthlete, SkilledEnemy)

// Each blow of his bat makes the ground burst; now and then he strikes three times in a row.
class EnemyBaseBall : public SkilledEnemy {
public:
    const Template* skillPrefab = nullptr;
    Object* posAttack = nullptr;
    FIELDS(skillPrefab, posAttack)

protected:
    void OnWake() override {
        Skills = {{.First = Tuning().EnemyBaseBall_DelaySkillOnStart,
                   .Cooldown = Tuning().EnemyBaseBall_CooldownSkill,
                   .Wanted = [this] { return CanAttack(); },
                   .Do = [this] { return Volley(); },
                   .RestsAfter = true}};
    }
    void AttackEvent() override {
        Enemy::AttackEvent();
        Burst();
    }

private:
    Routine Volley() {
        for (int i = 0; i < Tuning().EnemyBaseBall_AttackCount; i++) {
            FaceTarget();
            co_await Swing("Skill", [this] { Burst(); });
        }
    }
    void Burst() {
        Blast(skillPrefab, posAttack->WorldPosition(), Tuning().EnemyBaseBall_AttackDmgMul,
              Tuning().EnemyBaseBall_SizeExplodeMul);
    }
};
COMPONENT(EnemyBaseBall, SkilledEnemy)

// Jumps onto the hero from anywhere.
class EnemyWrestler : public SkilledEnemy {
public:
    const Template *alertPrb = nullptr, *effSkill3 = nullptr;
    FIELDS(alertPrb, effSkill3)

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {{.First = t.EnemyWrestler_StartSkill1,
                   .Cooldown = t.EnemyWrestler_CooldownSkill1,
                   .Do =
                       [this] {
                           return Leap({.Marker = alertPrb,
                                        .Blast = effSkill3,
                                        .Power = Tuning().EnemyWrestler_DmgMulSkill1,
                                        .Above = Tuning().EnemyWrestler_DelayAfterJumpSkill1,
                                        .Up = "Skill_Start",
                                        .Down = "Skill_End"});
                       },
                   .RestsAfter = true}};
    }
};
COMPONENT(EnemyWrestler, SkilledEnemy)

// Sits, and comes nearer in hops that hurt whoever is below.
class EnemyFrog : public Enemy {
public:
    const Template* jumpExplodePrefab = nullptr;
    FIELDS(jumpExplodePrefab)

protected:
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    void Approach() override {
        if (!CatchUp()) Act(Hop());
    }

private:
    Routine Hop() {
        SetStatus(HumanStatus::Idle);
        co_await Seconds(Tuning().EnemyFrog_CooldownJump);
        auto hop = sa->Play("Move");
        for (auto landing = hop.Until("attack"); !landing.Done(); co_await NextStep()) WalkTo(Target());
        Blast(jumpExplodePrefab, Position(), Tuning().EnemyFrog_DmgJumpMul, Tuning().EnemyFrog_SizeJumpMul);
        co_await hop;
    }
};
COMPONENT(EnemyFrog, Enemy)
