#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/Directions.h"
#include "battle/fighters/Hero.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Drops bombs while the hero walks.
class AbilityBomb : public RepeatingAbility {
public:
    const Template *bombNormalPrefab = nullptr, *bombIcePrefab = nullptr, *bombUltimatePrefab = nullptr;
    const Template* gamaPrefab = nullptr;  // a projectile that an ultimate bomb scatters
    float radius = 2.5f;                   // distance from the explosion at which the projectiles start
    FIELDS(bombNormalPrefab, bombIcePrefab, bombUltimatePrefab, gamaPrefab, radius)

private:
    enum Branch { Icy, Larger, Burning };

    // Waits until the hero has walked far enough. Reads the evolutions again after that, because they may have changed.
    Routine Activate(Evolutions) override {
        Point startPosition = hero->Position();
        co_await Until(
            [this, startPosition] { return IsUsable() && Distance(hero->Position(), startPosition) >= GetSpacing(); });
        DropBomb(GetUnlockedEvolutions(Entity->Index));
    }

    // Returns the distance that the hero walks between two bombs.
    float GetSpacing() const {
        const bool hasLargerBombs = GetUnlockedEvolutions(Entity->Index)[Larger];
        const float spacingFactor = hasLargerBombs ? Tuning().DistanceBomb : 1;
        return Attributes.Distance * spacingFactor;
    }

    void DropBomb(const Evolutions& evolutions) {
        const float size = evolutions[Larger] ? Tuning().SizeBomb : 1;
        Charge& bomb = Charge::Spawn(GetPrefab(evolutions), hero->Position(), CreateBombStrike(evolutions), size);
        if (evolutions[Ultimate]) bomb.OnExploded.Connect(*this, &AbilityBomb::ScatterProjectiles);
        const float fuseTime = Tuning().ExitBomb;
        bomb.StartFuse(GetDuration(fuseTime));
    }

    Strike CreateBombStrike(const Evolutions& evolutions) const {
        const float damageFactor = evolutions[Icy] ? Tuning().PerDmgBomb : 1;
        Strike strike = MakeNonCriticalStrike(GetAbilityDamage() * damageFactor);
        strike.Freeze = evolutions[Icy] ? Tuning().FreezeTimeBomb : 0;
        strike.Burn = evolutions[Burning] ? NormalBurn : NoBurn;
        return strike;
    }

    // Returns 0, because the distance between two bombs replaces the cooldown.
    float GetActivationInterval(const Evolutions&) const override { return 0; }

    void ScatterProjectiles(const Point& explosionPosition) {
        const int projectileCount = Tuning().NumberGamaUltimate;
        for (int i = 0; i < projectileCount; i++)
            LaunchProjectile(explosionPosition, GetEvenlySpacedDirection(i, projectileCount));
    }

    void LaunchProjectile(Point explosionPosition, Direction direction) const {
        const Strike strike = MakeStrike(hero->Dmg * Tuning().Bomb_Gama_PerDmg);
        Bullet& projectile =
            Bullet::Spawn(*gamaPrefab, explosionPosition + direction * radius, strike, Bullet::UnlimitedHits);
        projectile.Fly(direction.AngleDegrees(), Tuning().Bomb_Gama_Speed);
        Pool::ReleaseAfter(projectile.Owner(), Tuning().Bomb_Gama_TimeExit);
    }

    const Template& GetPrefab(const Evolutions& evolutions) const {
        if (evolutions[Ultimate]) return *bombUltimatePrefab;
        return evolutions[Icy] ? *bombIcePrefab : *bombNormalPrefab;
    }
};
COMPONENT(AbilityBomb);
}  // namespace
