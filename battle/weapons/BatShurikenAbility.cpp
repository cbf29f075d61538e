#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "battle/weapons/settings/BatShurikenSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"

namespace {
// Ability of the owl star, a main weapon. Throws a series of stars at each of several nearby enemies.
class BatShurikenAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Exploding, Piercing, MoreTargets };  // improvements that the player can choose

    Routine Activate(Evolutions evolutions) override {
        const std::vector<Ref<Collider>> targets = FindTargets(evolutions);
        for (int targetIndex = 0; targetIndex < int(targets.size()); targetIndex++) {
            const Vec toTarget = targets[size_t(targetIndex)]->Owner().WorldPosition() - hero->Position();
            const int startSlot = targetIndex;  // each series starts one throw later than the previous series
            ThrowSeries(toTarget.AngleDegrees(), startSlot, evolutions);
        }
        co_return;
    }

    std::vector<Ref<Collider>> FindTargets(const Evolutions& evolutions) const {
        const size_t maxTargetCount =
            size_t(evolutions[MoreTargets] ? settings.IncreasedTargetCount() : settings.NormalTargetCount());
        std::vector<Ref<Collider>> targets = FindTargetsInRadius(settings.Range());
        if (targets.size() > maxTargetCount) targets.resize(maxTargetCount);
        return targets;
    }

    // Throws several stars in the same direction. The first star is thrown after `startSlot` intervals.
    void ThrowSeries(float angle, int startSlot, const Evolutions& evolutions) {
        for (int i = 0; i < Attributes.Number; i++) {
            const float delay = settings.ThrowInterval() * float(startSlot + i);
            const bool isFirstStar = i == 0;
            RunAbilityRoutine(ThrowStar(angle, delay, isFirstStar, evolutions));
        }
    }

    Routine ThrowStar(float angle, float delay, bool isFirstStar, Evolutions evolutions) {
        co_await Seconds(delay);
        const Template& starTemplate = evolutions[Exploding] ? settings.ExplodingStar() : settings.NormalStar();
        const Strike strike = MakeStrike(GetDamage());
        const float size = GetSize(evolutions[Ultimate] ? settings.UltimateSize() : 1);
        Bullet& star = Bullet::Spawn(starTemplate, GetProjectileOrigin(), strike, GetHitCount(evolutions), size);
        if (evolutions[Exploding]) star.OnHit.Connect(*this, &BatShurikenAbility::Explode);
        star.Fly(angle, settings.Speed());
        if (isFirstStar) ShowWaveOfShot(star.Owner());
        Sound::Play("throw", Owner());
    }

    // Returns how many targets a star can hit.
    int GetHitCount(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return Bullet::UnlimitedHits;
        return evolutions[Piercing] ? settings.PiercingHitCount() : settings.NormalHitCount();
    }

    void Explode(Collider& hitTarget) {
        const Strike strike = MakeNonCriticalStrike(GetDamage() * settings.ExplosionDamageFactor());
        SpawnBlast(settings.Explosion(), hitTarget.Owner().WorldPosition(), strike);
    }

    // Unlike most abilities, this one has no bonuses from equipment and stars.
    float GetDamage() const { return hero->Dmg * settings.DamageFactor(); }

    BatShurikenSettings settings;
};
COMPONENT(BatShurikenAbility);
}  // namespace
