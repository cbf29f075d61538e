#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "save/Tuning.h"

namespace {
// Leaves a trail of fire behind the hero for a while.
class AbilityFireFoot : public AbilityCycle {
public:
    const Template *flameFireFoot = nullptr, *flameFireFootUltimate = nullptr;
    float DmgIncreaseUltimate = 1.3f, ExitIncreaseUltimate = 1.2f, SizeIncreaseUltimate = 1.3f;
    FIELDS(flameFireFoot, flameFireFootUltimate, DmgIncreaseUltimate, ExitIncreaseUltimate, SizeIncreaseUltimate)

private:
    enum Branch { Quick, Longer, Larger };

    // A trail can last longer than the cooldown. In that case the new trail replaces it.
    Routine Activate(Evolutions evolutions) override {
        RunPausedWithHero(trail, LeaveTrail(evolutions));
        if (evolutions[Quick]) RunPausedWithHero(speedBoost, hero->BoostSpeed(Attributes.Speed, Attributes.Duration));
        co_return;
    }

    Routine LeaveTrail(Evolutions evolutions) {
        Point lastPosition = hero->Position();
        for (double end = Time::Now() + Attributes.Duration; Time::Now() < end; co_await NextStep()) {
            if (IsInactive() || Distance(hero->Position(), lastPosition) < Tuning().DistanceFireFoot) continue;
            lastPosition = hero->Position();
            SpawnFlame(lastPosition, evolutions);
        }
    }

    void SpawnFlame(Point position, const Evolutions& evolutions) const {
        auto& config = Tuning();
        float size = GetSize(evolutions[Larger] ? config.SizeIncreaseFireFoot : 1) *
                     GetSize(evolutions[Ultimate] ? SizeIncreaseUltimate : 1);
        float duration = config.ExitFireFoot * (evolutions[Longer] ? config.ExitIncreaseFireFoot : 1) *
                         (evolutions[Ultimate] ? ExitIncreaseUltimate : 1);
        SpawnFlames(evolutions[Ultimate] ? *flameFireFootUltimate : *flameFireFoot, position,
                    MakeStrike(GetBaseDmg() * (evolutions[Ultimate] ? DmgIncreaseUltimate : 1)), size,
                    GetDuration(duration));
    }

    RoutineHandle trail, speedBoost;
};
COMPONENT(AbilityFireFoot)
}  // namespace
