#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/fighters/Hero.h"
#include "engine/base/Time.h"
#include "save/Tuning.h"

namespace {
// Leaves a trail of fire behind the hero for a while.
class AbilityFireFoot : public RepeatingAbility {
public:
    const Template *flameFireFoot = nullptr, *flameFireFootUltimate = nullptr;
    float DmgIncreaseUltimate = 1.3f, ExitIncreaseUltimate = 1.2f, SizeIncreaseUltimate = 1.3f;
    FIELDS(flameFireFoot, flameFireFootUltimate, DmgIncreaseUltimate, ExitIncreaseUltimate, SizeIncreaseUltimate)

private:
    enum Branch { Quick, Longer, Larger };

    // A trail can last longer than the cooldown. In that case the new trail replaces it.
    Routine Activate(Evolutions evolutions) override {
        RunAbilityRoutine(trail, LeaveTrail(evolutions));
        if (evolutions[Quick]) RunAbilityRoutine(speedBoost, hero->BoostSpeed(Attributes.Speed, Attributes.Duration));
        co_return;
    }

    Routine LeaveTrail(Evolutions evolutions) {
        Point lastFlamePosition = hero->Position();
        const double endTime = Time::Now() + Attributes.Duration;
        while (Time::Now() < endTime) {
            bool isFlameDue =
                !IsInactive() && Distance(hero->Position(), lastFlamePosition) >= Tuning().DistanceFireFoot;
            if (isFlameDue) {
                lastFlamePosition = hero->Position();
                SpawnFlame(lastFlamePosition, evolutions);
            }
            co_await NextStep();
        }
    }

    void SpawnFlame(Point position, const Evolutions& evolutions) const {
        auto& config = Tuning();
        bool isUltimate = evolutions[Ultimate];
        float branchSize = GetSize(evolutions[Larger] ? config.SizeIncreaseFireFoot : 1);
        float ultimateSize = GetSize(isUltimate ? SizeIncreaseUltimate : 1);
        float branchDurationFactor = evolutions[Longer] ? config.ExitIncreaseFireFoot : 1;
        float ultimateDurationFactor = isUltimate ? ExitIncreaseUltimate : 1;
        float duration = config.ExitFireFoot * branchDurationFactor * ultimateDurationFactor;
        Strike strike = MakeStrike(GetBaseDmg() * (isUltimate ? DmgIncreaseUltimate : 1));
        const Template& prefab = isUltimate ? *flameFireFootUltimate : *flameFireFoot;
        SpawnFlames(prefab, position, strike, branchSize * ultimateSize, GetDuration(duration));
    }

    RoutineHandle trail, speedBoost;
};
COMPONENT(AbilityFireFoot);
}  // namespace
