// Ability of Indigo (hero 12): splashes of paint in all directions. The effect of the ultimate depends on the ability
// that it consumed.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/enemies/Enemy.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// Strikes the first enemies that a splash of paint hits with lightning.
class Discharge : public Component {
public:
    const Template* effLighting = nullptr;
    FIELDS(effLighting)

    void Charge(const Strike& strike) {
        bolt = strike;
        called = 0;
        Get<Bullet>()->OnHit.Connect(*this, &Discharge::OnHit);
    }

private:
    void OnHit(Collider& struck) {
        if (called > Tuning().LimitLightingBlueSpace || !struck.Owner().FindInParents<Enemy>()) return;
        called++;
        SpawnBlast(*effLighting, struck.Owner().WorldPosition(), bolt);
    }

    Strike bolt;
    int called = 0;
};
COMPONENT(Discharge)

class HeroGojoAbility : public AbilityCycle {
public:
    const Template *blueSpaceNormal = nullptr, *blueSpaceUltimateRocket = nullptr, *blueSpaceUltimateElectric = nullptr;
    const Template* straightRocket = nullptr;
    int abilityElectricMerge = 7;  // the consumed ability that adds lightning; all others add rockets
    float radius = .4f;            // distance from the hero at which the splashes start
    float moveSpeedRocket = 10;
    FIELDS(blueSpaceNormal, blueSpaceUltimateRocket, blueSpaceUltimateElectric, straightRocket, abilityElectricMerge,
           radius, moveSpeedRocket)

private:
    enum Branch { More, Icy, Burning };

    static constexpr float breath = .1f;  // seconds between two rounds

    int SplashesOf(const Evolutions& has) const {
        return Attributes.Number + (has[More] ? Tuning().AmountBulletWhenEvolu1 : 0);
    }

    // Returns the time for all splashes plus the cooldown. Cooldown bonuses do not apply.
    float GetInterval(const Evolutions& evolutions) const override {
        float painting = Tuning().DelayShot * float(Tuning().ExplodeCount * SplashesOf(evolutions));
        return painting + breath + (evolutions[Ultimate] ? breath : Attributes.Cooldown);
    }
    Routine Activate(Evolutions evolutions) override {
        RunUntilHeroDies(Paint(evolutions));
        co_return;
    }

    Routine Paint(Evolutions has) {
        auto& t = Tuning();
        int splashes = SplashesOf(has);
        for (int round = 0; round < t.ExplodeCount; round++) {
            Sound::Play("SFX/BlueSpace", Owner());
            float firstWay =
                90 - t.CornerOfBullet * float(round);  // starts upwards and turns a little further in each round
            for (int splash = 0; splash < splashes; splash++) {
                co_await Seconds(t.DelayShot);
                Splash(firstWay - 360.f / float(splashes) * float(splash), has);
            }
            co_await Seconds(breath);
        }
    }

    void Splash(float way, const Evolutions& has) {
        auto& t = Tuning();
        bool isElectric = has[Ultimate] && hero->HasMerged(abilityElectricMerge);
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = has[Icy] ? GetDuration(1) : 0;
        strike.Burn = has[Burning] ? t.BlueSpaceBurnDmgMul : 0;
        auto& paint = Bullet::Spawn(LookOf(has, isElectric), GetShotOrigin() + Direction::FromDegrees(way) * radius,
                                    strike, Bullet::UnlimitedHits, GetSize(1));
        if (isElectric) paint.Get<Discharge>()->Charge(MakeNonCriticalStrike(GetBaseDmg() * t.ValueDamageLighting));
        else if (has[Ultimate]) paint.OnHit.Connect(*this, &HeroGojoAbility::Launch);
        paint.Fly(way, t.SpeedExplodeBlueSpace);
    }

    // Launches rockets from an enemy that the splash has killed.
    void Launch(Collider& struck) {
        auto& t = Tuning();
        auto* enemy = struck.Owner().FindInParents<Enemy>();
        for (int i = 0; enemy && enemy->IsDead() && i < t.NumberRocketSpawn; i++) {
            Point from = enemy->Position();
            Charge::Spawn(*straightRocket, from, MakeStrike(GetBaseDmg() * t.ValueDamageRocket))
                .FlyTo(GetFreePositionAround(from, t.RadiusRocket), moveSpeedRocket);
            Sound::Play("SFX/Phóng tên lửa", Owner());
        }
    }

    const Template& LookOf(const Evolutions& has, bool isElectric) const {
        if (!has[Ultimate]) return *blueSpaceNormal;
        return isElectric ? *blueSpaceUltimateElectric : *blueSpaceUltimateRocket;
    }
};
COMPONENT(HeroGojoAbility)
}  // namespace
