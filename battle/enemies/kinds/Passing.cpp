// Those who run past the hero and fight nobody.
#include "battle/enemies/Enemy.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Places.h"
#include "content/Loot.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

class PassingEnemy : public Enemy {
protected:
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    bool MayTelePort() const override { return false; }
    void Approach() override { Act(Pass()); }

    // Enters on one side of the hero, and is on its way to the other.
    void Enter(float aside, float above) {
        Owner().SetWorldPosition(Target() + Vec{aside, above});
        ahead = {aside > 0 ? -1.f : 1.f, 0};
        LookTo(ahead.X);
    }
    virtual Routine Pass() = 0;
    void RunOn() { WalkTo(Position() + ahead); }

private:
    Vec ahead;
};

// Has a bumper that hurts, and comes back some seconds later.
class EnemyRacing : public PassingEnemy {
public:
    const Template* eff_disapear = nullptr;
    FIELDS(eff_disapear)

protected:
    Routine Appear() override {
        const GameConfig& t = Tuning();
        Point lane = FreePlaceAround(Target(), MathExtension::Random(0.f, t.EnemyRacing_SpawnPosYOffset));
        Enter(MathExtension::RandomBool() ? t.EnemyRacing_SpawnPosX.X : t.EnemyRacing_SpawnPosX.Y, lane.Y - Target().Y);
        content->SetActive(true);
        return Enemy::Appear();
    }
    Routine Pass() override {
        const GameConfig& t = Tuning();
        SetStatus(HumanStatus::Move);
        for (Point from = Position(); Distance(from, Position()) < t.EnemyRacing_MaxDistanceMove; co_await NextStep())
            RunOn();
        Pool::Spawn(*eff_disapear, World::Scene()).SetWorldPosition(Position());
        SetThere(false);
        content->SetActive(false);
        co_await Seconds(t.EnemyRacing_DelayReSpawn);
        TelePort(Position());
    }
};
COMPONENT(EnemyRacing, Enemy)

// Pulls a sleigh of gifts: some fall for each tenth of its health. It gets away in the end, and may come again with its
// wounds.
class EnemyReindeer : public PassingEnemy {
public:
    void Set() override {
        Enemy::Set();
        if (lastHp <= 0) lastHp = lastHealthToDropGift = MaxHp;
        SetHp(lastHp);
    }
    void Hit(DamageData damage) override {
        Enemy::Hit(damage);
        lastHp = Hp;
        const GameConfig& t = Tuning();
        float lost = (lastHealthToDropGift - Hp) / MaxHp;
        if (lost * 100 < t.EnemyReindeer_HealthLoss_AmountHealthLossToDropGift) return;
        lastHealthToDropGift = Hp;
        for (int i = 0; i < t.EnemyReindeer_AmountDropGift; i++)
            BattleRules::S().Drop({LootType::ChristmasBox, t.Christmas_ReindeerDropBoxMul},
                                  FreePlaceAround(Position(), 5));
    }

protected:
    Routine Appear() override {
        const GameConfig& t = Tuning();
        float aside = t.Christmas_ReindeerSpawnOffsetX;
        Vec height = t.Christmas_ReindeerSpawnRadius;
        Enter(MathExtension::RandomBool() ? aside : -aside, float(MathExtension::Random(int(height.X), int(height.Y))));
        BeginToFight();
        co_return;
    }
    Routine Pass() override {
        const GameConfig& t = Tuning();
        SetStatus(HumanStatus::Move);
        for (float ran = 0; ran <= t.EnemyReindeer_MaxTimePlayerCanFollowEnemy &&
                            DistanceToTarget() <= t.EnemyReindeer_MaxDistancePlayerCanFollowEnemy;
             ran += Time::Delta()) {
            RunOn();
            co_await NextStep();
        }
        AnimDie = "Disappear";
        Die(nullptr);
    }

private:
    float lastHp = -1, lastHealthToDropGift = 0;
};
COMPONENT(EnemyReindeer, Enemy)
