// The owl star: throwing stars at nearby enemies.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "save/Tuning.h"

namespace {
class BatShurikenAbility : public AbilityCycle {
public:
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // a normal and an exploding star
    const Template* effExplode = nullptr;
    float UltimateSizeShurikenMul = 1.2f;
    FIELDS(bulletPrefab1, bulletPrefab2, effExplode, UltimateSizeShurikenMul)

private:
    enum Branch { Exploding, Piercing, MoreTargets };

    Routine Activate(Evolutions evolutions) override {
        auto& t = Tuning();
        auto near = FindTargetsInRadius(t.WeaponBatShuriken_FindTargetRadius);
        size_t targets =
            evolutions[MoreTargets] ? t.WeaponBatShuriken_TargetNumberEvolve3 : t.WeaponBatShuriken_TargetNumber;
        near.resize(std::min(near.size(), targets));
        for (int i = 0; i < int(near.size()); i++)
            for (int star = 0; star < Attributes.Number; star++)
                RunPausedWithHero(Throw((near[i]->Owner().WorldPosition() - hero->Position()).AngleDegrees(),
                                        t.WeaponBatShuriken_SpawnBetweenInterval * float(i + star), evolutions));
        co_return;
    }

    Routine Throw(float way, float delay, Evolutions has) {
        auto& t = Tuning();
        co_await Seconds(delay);
        Bullet& star =
            Bullet::Spawn(has[Exploding] ? *bulletPrefab2 : *bulletPrefab1, GetShotOrigin(), MakeStrike(Damage()),
                          HitsOf(has), GetSize(has[Ultimate] ? UltimateSizeShurikenMul : 1));
        if (has[Exploding]) star.OnHit.Connect(*this, &BatShurikenAbility::Explode);
        star.Fly(way, t.WeaponBatShuriken_MoveSpeed);
        Sound::Play("SFX/Tiếng ném phi tiêu của vũ khí phi tiêu", Owner());
    }

    static int HitsOf(const Evolutions& has) {
        if (has[Ultimate]) return Bullet::UnlimitedHits;
        return has[Piercing] ? Tuning().WeaponBatShuriken_TargetHitNumberEvolve2
                             : Tuning().WeaponBatShuriken_TargetHitNumber;
    }

    void Explode(Collider& struck) {
        SpawnBlast(*effExplode, struck.Owner().WorldPosition(),
                   MakeNonCriticalStrike(Damage() * Tuning().WeaponBatShuriken_ExplodeDamageMul));
    }

    // Uses the damage factor of the thunder hammer.
    float Damage() const { return hero->Dmg * Tuning().WeaponThorForce_DamageMul; }
};
COMPONENT(BatShurikenAbility)
}  // namespace
