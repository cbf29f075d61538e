#include "battle/abilities/AbstractAbility.h"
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
        auto& config = Tuning();
        auto targets = FindTargetsInRadius(config.WeaponBatShuriken_FindTargetRadius);
        size_t maxTargets = evolutions[MoreTargets] ? config.WeaponBatShuriken_TargetNumberEvolve3
                                                    : config.WeaponBatShuriken_TargetNumber;
        targets.resize(std::min(targets.size(), maxTargets));
        for (int i = 0; i < int(targets.size()); i++) {
            float angle = (targets[i]->Owner().WorldPosition() - hero->Position()).AngleDegrees();
            for (int star = 0; star < Attributes.Number; star++) {
                float delay = config.WeaponBatShuriken_SpawnBetweenInterval * float(i + star);
                RunAbilityRoutine(Throw(angle, delay, evolutions));
            }
        }
        co_return;
    }

    Routine Throw(float angle, float delay, Evolutions evolutions) {
        auto& config = Tuning();
        co_await Seconds(delay);
        const Template& prefab = evolutions[Exploding] ? *bulletPrefab2 : *bulletPrefab1;
        float size = GetSize(evolutions[Ultimate] ? UltimateSizeShurikenMul : 1);
        Bullet& star =
            Bullet::Spawn(prefab, GetProjectileOrigin(), MakeStrike(GetDamage()), GetHitCount(evolutions), size);
        if (evolutions[Exploding]) star.OnHit.Connect(*this, &BatShurikenAbility::Explode);
        star.Fly(angle, config.WeaponBatShuriken_MoveSpeed);
        Sound::Play("SFX/Tiếng ném phi tiêu của vũ khí phi tiêu", Owner());
    }

    static int GetHitCount(const Evolutions& evolutions) {
        if (evolutions[Ultimate]) return Bullet::UnlimitedHits;
        return evolutions[Piercing] ? Tuning().WeaponBatShuriken_TargetHitNumberEvolve2
                                    : Tuning().WeaponBatShuriken_TargetHitNumber;
    }

    void Explode(Collider& hitTarget) {
        SpawnBlast(*effExplode, hitTarget.Owner().WorldPosition(),
                   MakeNonCriticalStrike(GetDamage() * Tuning().WeaponBatShuriken_ExplodeDamageMul));
    }

    // Uses the damage factor of the thunder hammer.
    float GetDamage() const { return hero->Dmg * Tuning().WeaponThorForce_DamageMul; }
};
COMPONENT(BatShurikenAbility)
}  // namespace
