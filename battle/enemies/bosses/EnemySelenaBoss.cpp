#include "battle/enemies/bosses/Boss.h"
#include "battle/fight/Places.h"
#include "engine/view/Camera.h"
#include "engine/view/Puppet.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

// Lets lights turn around her, and then fly off in all directions.
class WispEnemy : public Boss {
public:
    const Template *wispSelena = nullptr, *flyingWisp = nullptr;
    Object* posWisp = nullptr;  // not a part that is mirrored
    FIELDS(wispSelena, flyingWisp, posWisp)

protected:
    struct Wisps {
        int Number = 1;
        float Seconds = 1, SpeedRotate = 1, DmgRotate = 1, SpeedFly = 1, DmgFly = 1, Follows = 1000;
    };
    Routine CreateWisps(Wisps how) {
        co_await Turn({.What = wispSelena,
                       .From = posWisp,
                       .Number = how.Number,
                       .Speed = how.SpeedRotate,
                       .Power = how.DmgRotate,
                       .Lasts = how.Seconds,
                       .Follows = how.Follows});
        co_await Fire({.What = flyingWisp,
                       .From = posWisp,
                       .Towards = Target(),
                       .Beside = how.Number,
                       .Apart = 360 / float(how.Number),
                       .Power = how.DmgFly,
                       .Speed = how.SpeedFly,
                       .Ahead = 1.6f});
    }
};
COMPONENT(WispEnemy, Boss)

// Shoots from afar and comes closer when her lights turn; hurls a wardrobe from above; and twice she hides behind her
// reflections until enough of them are broken.
class EnemySelenaBoss : public WispEnemy {
public:
    const Template *bullet = nullptr, *carSkill2Prb = nullptr, *alertSkill2Prb = nullptr;
    Object *shoot = nullptr, *posSpawnCar = nullptr;  // the second one is what she hurls, while she still has it
    FIELDS(bullet, carSkill2Prb, alertSkill2Prb, shoot, posSpawnCar)

    void Set() override {
        usedSkill3 = 0;
        WispEnemy::Set();
    }

protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {
            {.First = t.StartSkill1SelenaBoss,
             .Cooldown = t.CooldownSkill1SelenaBoss,
             .Do = [this] { return Chase(); }},
            {.First = t.StartSkill2SelenaBoss, .Cooldown = t.CooldownSkill2SelenaBoss, .Do = [this] { return Hurl(); }},
            {.Wanted = [this] { return usedSkill3 < 2 && Hp <= MaxHp * (usedSkill3 ? .25f : .5f); },
             .Do = [this] { return Split(); }},
        };
    }
    bool MayTelePort() const override { return false; }

    Routine Attack() override {
        Point posTarget = Target();
        return Swing("Attack", [this, posTarget] {
            Run(Fire({.What = bullet, .From = shoot, .Towards = posTarget, .Speed = Tuning().SpeedBulletBossSelena}));
        });
    }

private:
    static constexpr int reflection = 19;

    Routine Chase() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Start_Skill1");
        sa->Play("Skill1", true);
        Hold faster = SpeedMove.Boost(SpeedMove.Base * (t.SpeedSkill1BossSelena - 1));
        co_await CreateWisps({.Number = t.NumberWispBossSelena,
                              .Seconds = t.TimeRotateWispBossSelena,
                              .SpeedRotate = t.SpeedRotateWispBossSelena,
                              .DmgRotate = t.DmgRotateBossSelena,
                              .SpeedFly = t.SpeedFlyWispBossSelena,
                              .DmgFly = t.DmgFlyBossSelena,
                              .Follows = t.RangeSkill1BossSelena});
    }

    Routine Hurl() {
        const GameConfig& t = Tuning();
        co_await sa->Play("Teleport_Skill2").Until("attack");
        Rect seen = Camera::S()->Seen();
        Owner().SetWorldPosition({seen.Center().X, seen.Bottom() - 2.5f});
        co_await sa->Play("Spawn_Skill2");
        Hold held = Show(*posSpawnCar);
        co_await TakeAim({alertSkill2Prb, t.WaitThrowCar - .5f, .5f, "Skill2_Loop"});
        held.Release();
        Shoot(carSkill2Prb, posSpawnCar->WorldPosition(), way.Degrees(), t.PerDmgSkill2SelenaBoss,
              t.SpeedCarSkill2SelenaBoss);
        co_await sa->Play("Skill2");
    }

    Routine Split() {
        const GameConfig& t = Tuning();
        usedSkill3++;
        co_await sa->Play("Skill3").Until("attack");
        Hold hidden = Vanish();
        Call({reflection}, t.NumCloneSkill3SelenaBoss, {1, 4});
        int left = CountCalled() - t.NumKillCloneSelenaBoss;
        co_await Until([this, left] { return CountCalled() <= std::max(left, 0); });
        Dismiss();
        hidden.Release();
        co_await sa->Play("Spawn");
    }

    int usedSkill3 = 0;
};
COMPONENT(EnemySelenaBoss, WispEnemy)

// Wanders about with lights of its own.
class EnemySelenaShadowClone : public WispEnemy {
protected:
    void OnWake() override {
        const GameConfig& t = Tuning();
        Skills = {{.First = t.StartSkill1EnemySelena, .Cooldown = t.CooldownSkill1EnemySelena, .Do = [this] {
                       return Swing("Start_Skill1", [this] { Conjure(); });
                   }}};
    }
    bool CanAttack() const override { return false; }
    bool HasMove() const override { return true; }
    void Approach() override {
        if (CatchUp()) return;
        if (Time::Now() >= nextWay) {
            nextWay = Time::Now() + 2;
            posMoveRandom = FreePlaceAround(Position(), 7);
        }
        WalkTo(posMoveRandom);
        SetStatus(HumanStatus::Move);
    }

private:
    void Conjure() {
        const GameConfig& t = Tuning();
        Run(CreateWisps({.Number = t.NumberWispEnemySelena,
                         .Seconds = t.TimeRotateWispEnemySelena,
                         .SpeedRotate = t.SpeedRotateWispEnemySelena,
                         .DmgRotate = t.DmgRotateEnemySelena,
                         .SpeedFly = t.SpeedFlyWispEnemySelena,
                         .DmgFly = t.DmgFlyEnemySelena}));
    }

    Point posMoveRandom;
    double nextWay = 0;
};
COMPONENT(EnemySelenaShadowClone, WispEnemy)
