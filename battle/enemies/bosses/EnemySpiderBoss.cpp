#include "battle/enemies/bosses/Boss.h"
#include "battle/enemies/bosses/settings/SpiderBossSettings.h"
#include "battle/enemies/bosses/shots/BulletSpiderBoss.h"
#include "engine/base/FieldsOf.h"
#include "engine/world/Pool.h"

// A boss that spits poison, throws webs, summons spider bombs, and leaps onto the hero.
class EnemySpiderBoss : public Boss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.WebsFirstDelay(),
             .Cooldown = settings.WebsCooldown(),
             .Animation = "Skill1",
             .OnStrike = [this] { ThrowRingOfWebs(); }},
            {.FirstUseDelay = settings.SummoningFirstDelay(),
             .Cooldown = settings.SummoningCooldown(),
             .Animation = "Skill2",
             .OnStrike = [this] { SummonSpiderBombs(); }},
            {.FirstUseDelay = 0,  // leaps as soon as it appears, and again after `SecondUseDelay`
             .SecondUseDelay = settings.SecondLeapDelay(),
             .Cooldown = settings.LeapCooldown(),
             .Action = [this] { return LeapOntoTarget(); }},
        };
    }
    bool ShouldRandomizeSpeed() const override { return false; }

    void AttackEvent() override {
        Boss::AttackEvent();
        SpitPoison();
    }

private:
    void SpitPoison() {
        auto& poisonShot = *Pool::Spawn<BulletSpiderBoss>(*settings.PoisonShot(), World::GetScene());
        poisonShot.Owner().SetWorldPosition(settings.Mouth()->WorldPosition());
        poisonShot.Owner().Scale = Vec{1, 1} * scale;
        InitStrike(poisonShot, settings.PoisonDamageFactor());
        poisonShot.FlyAndSpawnPoison(GetTargetPosition(), settings.PoisonSpeed());
    }

    // Webs cause no damage, but hold their targets in place.
    void ThrowRingOfWebs() {
        constexpr float wholeSpeed = 1;
        RunParallelAction(FireVolleys(
            {.Bullet = settings.Web(),
             .Origin = settings.Mouth(),
             .Target = GetTargetPosition(),
             .ShotsPerVolley = settings.WebCount(),
             .AngleStep = 360 / float(settings.WebCount()),
             .DamageFactor = 0,
             .Speed = settings.WebSpeed(),
             .Size = settings.WebSize(),
             .Slow = {
                 .Agent = ObjectTag::SlowWeb, .Percent = wholeSpeed, .Duration = settings.ImmobilizationDuration()}}));
    }

    void SummonSpiderBombs() {
        SummonEnemies(settings.SpiderBombIds(), settings.SpiderBombCount(), settings.SpiderBombDistance());
    }

    // The landing causes no damage, but touching the boss does.
    Routine LeapOntoTarget() {
        return Leap({.Marker = settings.LeapMarker(),
                     .Blast = settings.LandingBlast(),
                     .DamageFactor = 0,
                     .AirTime = settings.LeapAirTime()});
    }

    SpiderBossSettings settings;
};
COMPONENT(EnemySpiderBoss, Boss);
