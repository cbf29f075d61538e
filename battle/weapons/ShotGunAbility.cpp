#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of the scattergun, a main weapon. Fires fans of pellets in the direction that the hero faces.
class ShotGunAbility : public RepeatingAbility {
public:
    const Template *bulletPrefab = nullptr, *bulletPrefab2 = nullptr;  // normal and piercing pellets
    float bulletRate = 8;                                              // additional shots per second with the ultimate
    float bulletOffsetAngle = 10;  // maximum random deviation of the additional shots, in degrees
    FIELDS(bulletPrefab, bulletPrefab2, bulletRate, bulletOffsetAngle)

private:
    enum Branch { Wider, Twice, Piercing };

    struct PelletKind {
        const Template* Prefab = nullptr;
        Strike Effect;
        int MaxHits = 1;
    };

    Routine Activate(Evolutions evolutions) override {
        latestPellets = GetPelletKind(evolutions);
        RunAbilityRoutine(ShootVolleys(latestPellets, GetVolleyCount(evolutions), GetPelletsPerSide(evolutions)));
        if (evolutions[Ultimate] && !continuousFire.IsRunning()) RunAbilityRoutine(continuousFire, ShootContinuously());
        co_return;
    }

    PelletKind GetPelletKind(const Evolutions& evolutions) const {
        const Strike strike = MakeStrike(GetBaseDmg());
        if (evolutions[Piercing]) return {bulletPrefab2, strike, Tuning().WeaponShotGun_TargetHitNumberElvo};
        return {bulletPrefab, strike, Tuning().WeaponShotGun_TargetHitNumber};
    }

    static int GetVolleyCount(const Evolutions& evolutions) {
        return evolutions[Twice] ? Tuning().WeaponShotGun_TurnElvo : Tuning().WeaponShotGun_Turn;
    }
    static int GetPelletsPerSide(const Evolutions& evolutions) {
        return evolutions[Wider] ? Tuning().WeaponShotGun_SizeElvo : Tuning().WeaponShotGun_Size;
    }

    // Shoots `volleyCount` fans of pellets. Each fan has one pellet in the middle and `pelletsPerSide` pellets on each
    // side.
    Routine ShootVolleys(PelletKind pellets, int volleyCount, int pelletsPerSide) {
        const float centerAngle = hero->GetWeaponAngle();
        for (int volley = 0; volley < volleyCount; volley++) {
            for (int i = -pelletsPerSide; i <= pelletsPerSide; i++) {
                const float angle = centerAngle + float(i) * Tuning().WeaponShotGun_SpreadAngle;
                Shoot(pellets, angle, Tuning().WeaponShotGun_BulletSpeed);
            }
            Sound::Play("shotgun", Owner());
            co_await Seconds(Tuning().WeaponShotGun_Delay);
        }
    }

    Routine ShootContinuously() {
        for (;;) {
            if (IsUsable()) {
                const float deviation = MathExtension::Random(-bulletOffsetAngle, bulletOffsetAngle);
                Shoot(latestPellets, hero->GetWeaponAngle() + deviation, Tuning().WeaponShotGun_BulletSpeed_Ultimate);
            }
            co_await Seconds(1 / bulletRate);
        }
    }

    void Shoot(const PelletKind& pellets, float angle, float speed) const {
        Bullet::Spawn(*pellets.Prefab, GetProjectileOrigin(), pellets.Effect, pellets.MaxHits).Fly(angle, speed);
    }

    PelletKind latestPellets;  // pellets of the latest activation, which the continuous fire also shoots
    RoutineHandle continuousFire;
};
COMPONENT(ShotGunAbility);
}  // namespace
