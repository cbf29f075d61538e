// The hero leaves a trail of fire for a while.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "save/Tuning.h"

namespace {
class AbilityFireFoot : public AbilityCycle {
public:
    const Template *flameFireFoot = nullptr, *flameFireFootUltimate = nullptr;
    float DmgIncreaseUltimate = 1.3f, ExitIncreaseUltimate = 1.2f, SizeIncreaseUltimate = 1.3f;
    FIELDS(flameFireFoot, flameFireFootUltimate, DmgIncreaseUltimate, ExitIncreaseUltimate, SizeIncreaseUltimate)

private:
    enum Branch { Quick, Longer, Larger };

    // A trail can last longer than the cooldown. In that case the new trail replaces it.
    Routine Activate(Evolutions evolutions) override {
        RunPausedWithHero(trail, Trail(evolutions));
        if (evolutions[Quick]) RunPausedWithHero(faster, hero->BoostSpeed(Attributes.Speed, Attributes.Duration));
        co_return;
    }

    Routine Trail(Evolutions has) {
        Point last = hero->Position();
        for (double end = Time::Now() + Attributes.Duration; Time::Now() < end; co_await NextStep()) {
            if (IsInactive() || Distance(hero->Position(), last) < Tuning().DistanceFireFoot) continue;
            last = hero->Position();
            Flame(last, has);
        }
    }

    void Flame(Point where, const Evolutions& has) const {
        auto& t = Tuning();
        float size =
            GetSize(has[Larger] ? t.SizeIncreaseFireFoot : 1) * GetSize(has[Ultimate] ? SizeIncreaseUltimate : 1);
        float seconds =
            t.ExitFireFoot * (has[Longer] ? t.ExitIncreaseFireFoot : 1) * (has[Ultimate] ? ExitIncreaseUltimate : 1);
        SpawnFlames(has[Ultimate] ? *flameFireFootUltimate : *flameFireFoot, where,
                    MakeStrike(GetBaseDmg() * (has[Ultimate] ? DmgIncreaseUltimate : 1)), size, GetDuration(seconds));
    }

    RoutineHandle trail, faster;
};
COMPONENT(AbilityFireFoot)
}  // namespace
