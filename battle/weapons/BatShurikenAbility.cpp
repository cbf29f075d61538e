#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/AttackAppearance.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
// Ability of the owl star, a main weapon. Throws stars at nearby enemies.
class BatShurikenAbility : public RepeatingAbility {
public:
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // a normal and an exploding star
    const Template* effExplode = nullptr;
    float UltimateSizeShurikenMul = 1.2f;
    FIELDS(bulletPrefab1, bulletPrefab2, effExplode, UltimateSizeShurikenMul)

private:
    enum Branch { Exploding, Piercing, MoreTargets };

    Routine Activate(Evolutions evolutions) override {
        const std::vector<Ref<Collider>> targets = FindTargets(evolutions);
        for (int targetIndex = 0; targetIndex < int(targets.size()); targetIndex++) {
            const Vec toTarget = targets[size_t(targetIndex)]->Owner().WorldPosition() - hero->Position();
            const int startSlot = targetIndex;  // each series starts one throw later than the previous series
            ThrowSeries(toTarget.AngleDegrees(), startSlot, evolutions);
        }
        co_return;
    }

    // Throws several stars in the same direction. The first star is thrown after `startSlot` intervals.
    void ThrowSeries(float angle, int startSlot, const Evolutions& evolutions) {
        for (int i = 0; i < Attributes.Number; i++) {
            const float delay = Tuning().WeaponBatShuriken_SpawnBetweenInterval * float(startSlot + i);
            const bool isFirstStar = i == 0;
            RunAbilityRoutine(ThrowStar(angle, delay, isFirstStar, evolutions));
        }
    }

    std::vector<Ref<Collider>> FindTargets(const Evolutions& evolutions) const {
        auto& config = Tuning();
        size_t maxTargetCount = evolutions[MoreTargets] ? config.WeaponBatShuriken_TargetNumberEvolve3
                                                        : config.WeaponBatShuriken_TargetNumber;
        std::vector<Ref<Collider>> targets = FindTargetsInRadius(config.WeaponBatShuriken_FindTargetRadius);
        if (targets.size() > maxTargetCount) targets.resize(maxTargetCount);
        return targets;
    }

    Routine ThrowStar(float angle, float delay, bool isFirstStar, Evolutions evolutions) {
        co_await Seconds(delay);
        const Template& prefab = evolutions[Exploding] ? *bulletPrefab2 : *bulletPrefab1;
        Strike strike = MakeStrike(GetDamage());
        float size = GetSize(evolutions[Ultimate] ? UltimateSizeShurikenMul : 1);
        Bullet& star = Bullet::Spawn(prefab, GetProjectileOrigin(), strike, GetMaxHits(evolutions), size);
        if (evolutions[Exploding]) star.OnHit.Connect(*this, &BatShurikenAbility::Explode);
        star.Fly(angle, Tuning().WeaponBatShuriken_MoveSpeed);
        if (isFirstStar) ShowWaveOfShot(star.Owner());
        Sound::Play("throw", Owner());
    }

    static int GetMaxHits(const Evolutions& evolutions) {
        if (evolutions[Ultimate]) return Bullet::UnlimitedHits;
        return evolutions[Piercing] ? Tuning().WeaponBatShuriken_TargetHitNumberEvolve2
                                    : Tuning().WeaponBatShuriken_TargetHitNumber;
    }

    void Explode(Collider& hitTarget) {
        Strike strike = MakeNonCriticalStrike(GetDamage() * Tuning().WeaponBatShuriken_ExplodeDamageMul);
        SpawnBlast(*effExplode, hitTarget.Owner().WorldPosition(), strike);
    }

    // The owl star and the thunder hammer share one damage factor.
    float GetDamage() const { return hero->Dmg * Tuning().WeaponThorForce_DamageMul; }
};
COMPONENT(BatShurikenAbility);
}  // namespace
