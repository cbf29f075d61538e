#include "battle/enemies/bosses/EventBoss.h"
#include "battle/enemies/bosses/settings/SantaBossSettings.h"
#include "battle/enemies/bosses/shots/BoxRewardSantaClauseBox.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/FieldsOf.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "framework/Events.h"

// A boss that throws snowballs and charges at the hero. It also lets gifts fall from the sky, which contain coins,
// diamonds or bombs. Whenever it has lost enough health, it drops Christmas boxes, which players collect for the event,
// and is stunned for a moment.
class EnemySantaClausBoss : public EventBoss {
public:
    FIELDS_OF(settings)

protected:
    void OnWake() override {
        Skills = {
            {.FirstUseDelay = settings.ChargeFirstDelay(),
             .Cooldown = settings.ChargeCooldown(),
             .Action = [this] { return ChargeAtTarget(); }},
            {.FirstUseDelay = settings.GiftsFirstDelay(),
             .Cooldown = settings.GiftsCooldown(),
             .Animation = "Skill2",
             .OnStrike = [this] { Run(DropGifts()); }},
            {.FirstUseDelay = settings.FanFirstDelay(),
             .Cooldown = settings.FanCooldown(),
             .Animation = "Skill3",
             .OnStrike = [this] { ThrowSnowballsInFan(); }},
        };
        Listen(On::SantaBossCooldown, &EnemySantaClausBoss::OnEscapeCountdown);  // posted every second
    }
    bool ShouldRandomizeSpeed() const override { return false; }

    void AttackEvent() override {
        EventBoss::AttackEvent();
        Run(FireVolleys(GetSnowballParams()));
    }

    DropParams GetDropParams() const override {
        return {.Type = LootType::ChristmasBox,
                .HealthLossPerDrop = settings.HealthLossPerDrop(),
                .ItemsPerDrop = settings.DropsPerLoss(),
                .ItemValue = settings.BoxFactorForLoss() * settings.BoxesPerDrop(),
                .ItemCountAfterKill = settings.DropsAfterKill(),
                .ItemValueAfterKill = settings.BoxesPerDrop(),
                .Radius = settings.BoxRadius()};
    }
    // Each drop stuns the boss. If several stuns overlap, the boss can fight again when the first of them ends, so
    // heavy damage does not make a stun longer.
    void OnItemsDropped() override {
        if (IsAboutToDisappear()) return;
        const double now = Time::Now();
        std::erase_if(stunEnds, [now](double end) { return end <= now; });
        stunEnds.push_back(now + settings.StunDuration());
        const double firstEnd = stunEnds.front();
        RunAction(PlayDazedAnimation(float(firstEnd - now)));
    }

private:
    using Gift = BoxRewardSantaClauseBox;

    // The boss disappears when its time is over. Shortly before, it panics and stops fighting.
    void OnEscapeCountdown(int secondsUntilEscape) { SetRemainingTime(secondsUntilEscape, settings.PanicDuration()); }

    // Returns the parameters for throwing snowballs, one after the other.
    FireParams GetSnowballParams() const {
        return {.Bullet = settings.Snowball(),
                .Origin = settings.Hand(),
                .Target = GetHeroPosition(),
                .Volleys = settings.SnowballCount(),
                .Interval = settings.SnowballInterval(),
                .DamageFactor = settings.SnowballDamage() / Dmg,  // the damage is fixed, and not a multiple of `Dmg`
                .Speed = settings.SnowballSpeed()};
    }

    Routine ChargeAtTarget() {
        constexpr float maxChargeDuration = 1.6f;  // seconds
        bool hasHitObstacle = false;               // set by Charge(), because routines cannot return values
        co_await Charge({.Aim = {.WarningStrip = settings.ChargeWarning(),
                                 .AimDuration = settings.AimDuration(),
                                 .LockDuration = settings.LockDuration()},
                         .Duration = maxChargeDuration,
                         .Speed = settings.ChargeSpeed(),
                         .DamageFactor = settings.ChargeDamageFactor(),
                         .BreaksProps = false},
                        &hasHitObstacle);
        if (hasHitObstacle) co_await PlayDazedAnimation(settings.StunDuration());
    }

    void ThrowSnowballsInFan() {
        FireParams fan = GetSnowballParams();
        fan.ShotsPerVolley = settings.FanDirectionCount();
        fan.AngleStep = settings.FanAngleStep();
        Run(FireVolleys(fan));
    }

    Routine DropGifts() {
        for (int i = 0; i < settings.GiftCount(); i++) {
            DropGift(GetFreePositionAround(GetHeroPosition(), settings.GiftRadius()));
            co_await Seconds(settings.GiftInterval());
        }
    }

    void DropGift(Point landingPosition) {
        const Point start = landingPosition + Vec{0, settings.GiftStartHeight()};
        auto& gift = *Pool::Spawn<Gift>(*settings.Gift(), World::GetScene());
        gift.FallFromSky(start, landingPosition, settings.GiftFallSpeed());
    }

    std::vector<double> stunEnds;  // game times at which the current stuns end, in ascending order

    SantaBossSettings settings;
};
COMPONENT(EnemySantaClausBoss, EventBoss);
