/*
 * Each activation starts a routine that follows the hero's movement and drops a flame whenever the
 * hero is far enough from the previous one. Activate does not wait for that routine, so it ends at
 * once while the trail goes on. Damage, size and burning time are worked out anew for each flame.
 */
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
    enum Branch { Quick, Longer, Larger };  // improvements that the player can choose

    // A trail can last longer than the cooldown. In that case the new trail replaces it.
    Routine Activate(Evolutions evolutions) override {
        RunAbilityRoutine(trail, LeaveTrail(evolutions));
        if (evolutions[Quick]) RunAbilityRoutine(speedBoost, hero->BoostSpeed(Attributes.Speed, Attributes.Duration));
        co_return;
    }

    Routine LeaveTrail(Evolutions evolutions) {
        // The start counts as the position of a flame, so the first real flame appears only after
        // the hero has covered the distance. A hero who stands still leaves none.
        Point lastFlamePosition = hero->Position();
        const double endTime = Time::Now() + Attributes.Duration;
        while (Time::Now() < endTime) {
            // This is the straight distance from the last flame and not the length of the path, so
            // running in a tight circle adds no flames. While the ability is not usable, the last
            // position stays as it is, so a flame can be due as soon as it is usable again.
            bool isFlameDue = IsUsable() && Distance(hero->Position(), lastFlamePosition) >= Tuning().DistanceFireFoot;
            if (isFlameDue) {
                lastFlamePosition = hero->Position();
                LeaveFlame(lastFlamePosition, evolutions);
            }
            // The check runs once per step, so a very fast hero gets one flame per step at most,
            // with wider gaps.
            co_await NextStep();
        }
    }

    void LeaveFlame(Point position, const Evolutions& evolutions) const {
        const Template& prefab = evolutions[Ultimate] ? *flameFireFootUltimate : *flameFireFoot;
        const float damageFactor = evolutions[Ultimate] ? DmgIncreaseUltimate : 1;
        const Strike strike = MakeStrike(GetFullDamage() * damageFactor);
        SpawnFlames(prefab, position, strike,
                    {.Size = GetFlameSize(evolutions), .Duration = GetFlameDuration(evolutions)});
    }

    float GetFlameSize(const Evolutions& evolutions) const {
        const float branchFactor = evolutions[Larger] ? Tuning().SizeIncreaseFireFoot : 1;
        const float ultimateFactor = evolutions[Ultimate] ? SizeIncreaseUltimate : 1;
        return GetSizeWithBonusAppliedTwice(branchFactor, ultimateFactor);
    }

    // Returns the time in seconds for which a flame burns.
    float GetFlameDuration(const Evolutions& evolutions) const {
        const float branchFactor = evolutions[Longer] ? Tuning().ExitIncreaseFireFoot : 1;
        const float ultimateFactor = evolutions[Ultimate] ? ExitIncreaseUltimate : 1;
        // The factors multiply. With a branch factor of 1.5, for example, the ultimate's default
        // of 1.2 gives 1.8 times the time.
        return GetDuration(Tuning().ExitFireFoot * branchFactor * ultimateFactor);
    }

    // These are fields because they must outlive an activation: the next one needs them to replace
    // a trail that is still running.
    RoutineHandle trail, speedBoost;
};
COMPONENT(AbilityFireFoot);
}  // namespace
