// What bursts where it lies or lands: bombs, meteors and rockets.
#include "battle/abilities/ApplyAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Burst.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Dropped by walking.
class AbilityBomb : public AbilityCycle {
public:
    const Template *bombNormalPrefab = nullptr, *bombIcePrefab = nullptr, *bombUltimatePrefab = nullptr;
    const Template* gamaPrefab = nullptr;  // a shard of the ultimate
    float radius = 2.5f;                   // so far out they begin
    FIELDS(bombNormalPrefab, bombIcePrefab, bombUltimatePrefab, gamaPrefab, radius)

private:
    // `has[0]` makes the bomb freeze, `has[1]` changes the step and the size, `has[2]` makes it
    // burn, and `has[3]` adds the shards. The evolutions are those from the start of the walk; one
    // that is gained on the way counts from the next bomb.
    Routine Act(Evolutions has) override {
        Point last = hero->Position();
        float step = Attributes.Distance * (has[1] ? Tuning().DistanceBomb : 1);
        // The distance is the straight line from the last point, so walking back and forth does
        // not add up. While the host is paused, no bomb falls even if the hero is far enough away.
        co_await Until([this, last, step] { return !host->Paused && Distance(hero->Position(), last) >= step; });
        Strike strike = StrikeOf(SkillDmg() * (has[0] ? Tuning().PerDmgBomb : 1));
        strike.Freeze = has[0] ? Tuning().FreezeTimeBomb : 0;
        strike.Burn = has[2];
        strike.ToHero = Tuning().Bomb_BombRewardMul;
        const Template* looks = has[3] ? bombUltimatePrefab : has[0] ? bombIcePrefab : bombNormalPrefab;
        Charge& bomb = Charge::Load(*looks, hero->Position(), strike, has[1] ? Tuning().SizeBomb : 1);
        // Must come before `Wait`, so that `Scatter` is already connected when the bomb bursts.
        if (has[3]) bomb.Exploded.Then(*this, &AbilityBomb::Scatter);
        bomb.Wait(GetDuration(Tuning().ExitBomb));
    }
    // No pause between two bombs, because the walk in `Act` already sets the pace.
    float Rest(const Evolutions&) const override { return 0; }

    void Scatter(const Point& where) {
        int shards = Tuning().NumberGamaUltimate;
        for (int i = 0; i < shards; i++) {
            // Spreads the shards evenly, starting at 90 degrees: with 6 shards they fly at 90,
            // 150, 210 degrees and so on. With 0 shards the loop does not run, so nothing is
            // divided by zero.
            auto way = Direction::FromDegrees(90 + 360.f / float(shards) * float(i));
            auto& shard = Bullet::Load(*gamaPrefab, where + way * radius,
                                       StrikeOf(hero->Dmg * Tuning().Bomb_Gama_PerDmg), Bullet::Everybody);
            shard.Fly(way.Degrees(), Tuning().Bomb_Gama_Speed);
            Pool::GiveBack(shard.Owner(), Tuning().Bomb_Gama_TimeExit);
        }
    }
};
COMPONENT(AbilityBomb)

// They come from the corner of the sky, and one in three is aimed.
class AbilityMeteorite : public AbilityCycle {
public:
    const Template *meteorite = nullptr, *iceMeteorite = nullptr;
    // Seconds between two stones of the same volley.
    float meteoriteDropInterval = .5f;
    FIELDS(meteorite, iceMeteorite, meteoriteDropInterval)

private:
    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        auto targets = Targets(t.RadiusMeteorite);
        int number = Attributes.Number + (has[2] ? t.IncreaseNumberMeteorite : 0);
        // `dropped` goes on counting across volleys, so the rhythm of aimed stones does not
        // restart. After a first volley of 4, in which numbers 0 and 3 are aimed, the next one
        // starts at 4 and aims its third stone, number 6.
        for (int i = 0; i < number; i++, dropped++) {
            Strike strike = StrikeOf(SkillDmg());
            strike.Freeze = has[0] ? t.TimeMeteorite : 0;
            // The last stone of an ultimate volley is the great one. It falls towards the hero's
            // position instead of using `Aim`, but still counts in `dropped`.
            bool isGreat = has[3] && i == number - 1;
            Point aim =
                isGreat ? hero->Position() : Aim(size_t(i) < targets.size() ? targets[size_t(i)].Get() : nullptr);
            // The size of the great stone replaces that of `has[1]`; the two are not multiplied.
            float size = GetSize(isGreat ? t.SizeOfUltimateMeteorite : has[1] ? t.SizeMeteorite : 1);
            Rect seen = Camera::S()->Seen();
            Point corner{seen.X - .5f, seen.Bottom() + .5f};  // the upper left one
            Charge& stone = Charge::Load(has[0] ? *iceMeteorite : *meteorite, corner, strike, size);
            // The flames take a share of the strike's damage: 50 with a factor of 0.2 gives 10.
            if (has[3])
                stone.Burning(strike.Damage.Value * t.PerDmgFlameMeteorite, GetDuration(t.DestroyTimeFlameMeteorite));
            // The great stone is slower by a fixed 4, so `SpeedMeteorite` has to stay above 4 for
            // it to move forward.
            stone.FlyTo(aim, isGreat ? t.SpeedMeteorite - 4 : t.SpeedMeteorite);
            co_await Seconds(meteoriteDropInterval);
        }
    }

    Point Aim(Collider* target) const {
        float radius = Tuning().RadiusMeteorite;
        // Two of three stones fall at random within the radius. The square root spreads them
        // evenly over the area, while a plain random factor would crowd them around the hero: a
        // roll of 0.25 gives half the radius, and the inner half holds a quarter of the area.
        if (dropped % 3 != 0)
            return hero->Position() + Direction::FromDegrees(MathExtension::Random(0.f, 360.f)) *
                                          (radius * std::sqrt(MathExtension::Random(0.f, 1.f)));
        // An aimed stone without a target still needs a place, so it gets a free one near the
        // hero.
        return target ? target->Owner().WorldPosition() : FreePlaceAround(hero->Position(), radius);
    }
    int dropped = 0;
};
COMPONENT(AbilityMeteorite)

class AbilityRocket : public AbilityCycle {
public:
    const Template *straightRocket = nullptr, *straightRocketEl = nullptr, *straightRocket1 = nullptr;
    float moveSpeed = 10, sizeEvo2 = 1.25f;
    int moreWhenEvolved = 5;
    FIELDS(straightRocket, straightRocketEl, straightRocket1, moveSpeed, sizeEvo2, moreWhenEvolved)

private:
    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        // `has[0]` changes the search radius and also adds rockets below: a `Number` of 3 with 5
        // more makes 8.
        float radius = t.RadiusRocket * (has[0] ? t.PerRadiusRocket : 1);
        auto targets = Targets(radius);
        for (int i = 0; i < Attributes.Number + (has[0] ? moreWhenEvolved : 0); i++) {
            // The index only limits how many rockets are aimed; the target itself is drawn at
            // random, so one enemy may get two rockets and another none. With 3 targets and 5
            // rockets, the last two go to free places. The check also avoids drawing from an empty
            // list.
            Collider* target = size_t(i) < targets.size() ? MathExtension::Random(targets).Get() : nullptr;
            Point aim = target ? target->Owner().WorldPosition() : FreePlaceAround(hero->Position(), radius);
            Strike strike = StrikeOf(SkillDmg());
            strike.Burn = has[1];
            // A negative value means that no fixed rate is set and the strike keeps its own. Zero
            // is a valid rate and replaces it.
            if (Attributes.FixCritRate >= 0) strike.Damage.RateCrit = Attributes.FixCritRate;
            const Template* looks = has[3] ? straightRocket1 : has[2] ? straightRocketEl : straightRocket;
            Charge& rocket = Charge::Load(*looks, Muzzle(), strike, GetSize(has[2] ? sizeEvo2 : 1));
            if (has[3])
                rocket.Burning(strike.Damage.Value * t.Rocket_FlameDamageMul, GetDuration(t.Rocket_FlameDestroyTime));
            // The rocket receives a point, not the target, so it does not follow an enemy that
            // moves on.
            rocket.FlyTo(aim, moveSpeed);
            Sound::Play("SFX/Phóng tên lửa");
            co_await Seconds(t.DelayRocket);
        }
    }
};
COMPONENT(AbilityRocket)
}  // namespace
