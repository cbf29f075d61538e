#include "battle/enemies/bosses/WispEnemy.h"
#include "engine/view/Camera.h"
#include "engine/view/Puppet.h"
#include "engine/world/ShowWhileHeld.h"
#include "save/Tuning.h"

// Shoots from afar and comes closer when her lights turn; hurls a great mirror from above; and twice she hides behind
// her reflections until enough of them are broken.
class EnemySelenaBoss : public WispEnemy {
public:
    const Template *bullet = nullptr, *carSkill2Prb = nullptr, *alertSkill2Prb = nullptr;
    Object *shoot = nullptr, *posSpawnCar = nullptr;  // the second one is what she hurls, while she still has it
    bool isElite = false;                             // hurls it from where she stands
    FIELDS(bullet, carSkill2Prb, alertSkill2Prb, shoot, posSpawnCar, isElite)

    void Set() override {
        usedSkill3 = 0;
        WispEnemy::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.FirstDelay = t.StartSkill1SelenaBoss,
             .Cooldown = t.CooldownSkill1SelenaBoss,
             .Action = [this] { return Chase(); }},
            {.FirstDelay = t.StartSkill2SelenaBoss,
             .Cooldown = t.CooldownSkill2SelenaBoss,
             .Action = [this] { return Hurl(); }},
            {.Condition = [this] { return usedSkill3 < 2 && Hp <= MaxHp * (usedSkill3 ? .25f : .5f); },
             .Action = [this] { return Split(); }},
        };
    }
    bool CanTeleport() const override { return false; }

    Routine Attack() override {
        Point posTarget = GetTargetPosition();
        return PlayAttack("Attack", [this, posTarget] {
            RunParallelAction(Fire(
                {.Bullet = bullet, .Origin = shoot, .Target = posTarget, .Speed = Tuning().SpeedBulletBossSelena}));
        });
    }

private:
    static constexpr int reflection = 19;

    Routine Chase() {
        const GameConfig& t = Tuning();
        Hold unstopped = BlockFreezeAndStun();
        co_await sa->Play("Start_Skill1");
        sa->Play("Skill1", true);
        Hold faster = SpeedMove.Boost(SpeedMove.Base * (t.SpeedSkill1BossSelena - 1));
        co_await CreateWisps({.Count = t.NumberWispBossSelena,
                              .TimeRotate = t.TimeRotateWispBossSelena,
                              .SpeedRotate = t.SpeedRotateWispBossSelena,
                              .DmgRotate = t.DmgRotateBossSelena,
                              .TimeFly = t.TimeFlyWispBossSelena,
                              .SpeedFly = t.SpeedFlyWispBossSelena,
                              .DmgFly = t.DmgFlyBossSelena,
                              .FollowDistance = t.RangeSkill1BossSelena});
    }

    Routine Hurl() {
        const GameConfig& t = Tuning();
        constexpr float locked = .5f;  // seconds in which the strip stands still
        Hold unstopped = BlockFreezeAndStun();
        co_await sa->Play("Teleport_Skill2").WaitForEvent("attack");
        if (!isElite) Owner().SetWorldPosition(TopOfField());
        co_await sa->Play("Spawn_Skill2");
        Hold held = ShowWhileHeld(*posSpawnCar);
        co_await AimAndWarn({.Strip = alertSkill2Prb,
                             .AimDuration = t.WaitThrowCar - locked,
                             .LockDuration = locked,
                             .Animation = "Skill2_Loop",
                             .Origin = posSpawnCar});
        held.Release();
        auto* mirror = Shoot(carSkill2Prb, posSpawnCar->WorldPosition(), lastDirection.AngleDegrees(),
                             t.PerDmgSkill2SelenaBoss, t.SpeedCarSkill2SelenaBoss);
        RemoveOnDeath(mirror->Owner());
        co_await sa->Play("Skill2");
    }

    // Above the hero, as high as she can be seen and the edge of the field allows, or beside him if he is up there.
    Point TopOfField() const {
        constexpr float headroom = 2, step = .25f, apart = 4;
        float highest = Camera::S()->GetUncoveredArea().MaxY() - headroom;
        Point top = GetTargetPosition();
        while (top.Y < highest && !Physics::IsBlocked(top + Vec{0, touch->Radius + step}, LayerInt::Bound))
            top.Y += step;
        if (top.Y - GetTargetPosition().Y >= apart) return top;
        bool isRightFree = !Physics::IsBlocked(top + Vec{apart + touch->Radius, 0}, LayerInt::Bound);
        return top + Vec{isRightFree ? apart : -apart, 0};
    }

    Routine Split() {
        const GameConfig& t = Tuning();
        usedSkill3++;
        co_await sa->Play("Skill3").WaitForEvent("attack");
        Hold hidden = HideWhileHeld();
        SummonEnemies({reflection}, t.NumCloneSkill3SelenaBoss, {1, 4});
        int left = CountSummoned() - t.NumKillCloneSelenaBoss;
        co_await Until([this, left] { return CountSummoned() <= std::max(left, 0); });
        DespawnSummoned();
        hidden.Release();
        TelePort(Position());  // she comes up as at first, and until then nobody can touch her
    }

    int usedSkill3 = 0;
};
COMPONENT(EnemySelenaBoss, WispEnemy)
