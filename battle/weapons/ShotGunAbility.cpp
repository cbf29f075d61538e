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

    Routine Activate(Evolutions evolutions) override {
        UpdatePellets(evolutions);
        RunAbilityRoutine(ShootVolleys(GetVolleyCount(evolutions), GetPelletsPerSide(evolutions)));
        if (evolutions[Ultimate] && !continuousFire.IsRunning()) RunAbilityRoutine(continuousFire, ShootContinuously());
        co_return;
    }

    void UpdatePellets(const Evolutions& evolutions) {
        pelletPrefab = evolutions[Piercing] ? bulletPrefab2 : bulletPrefab;
        pelletStrike = MakeStrike(GetBaseDmg());
        maxHits =
            evolutions[Piercing] ? Tuning().WeaponShotGun_TargetHitNumberElvo : Tuning().WeaponShotGun_TargetHitNumber;
    }

    static int GetVolleyCount(const Evolutions& evolutions) {
        return evolutions[Twice] ? Tuning().WeaponShotGun_TurnElvo : Tuning().WeaponShotGun_Turn;
    }
    static int GetPelletsPerSide(const Evolutions& evolutions) {
        return evolutions[Wider] ? Tuning().WeaponShotGun_SizeElvo : Tuning().WeaponShotGun_Size;
    }

    // Shoots `volleyCount` fans of pellets. Each fan has one pellet in the middle and `pelletsPerSide` pellets on each
    // side.
    Routine ShootVolleys(int volleyCount, int pelletsPerSide) {
        float centerAngle = hero->GetWeaponAngle();
        for (int volley = 0; volley < volleyCount; volley++) {
            for (int i = -pelletsPerSide; i <= pelletsPerSide; i++) {
                float angle = centerAngle + float(i) * Tuning().WeaponShotGun_SpreadAngle;
                Shoot(angle, Tuning().WeaponShotGun_BulletSpeed);
            }
            Sound::Play("SFX/Bắn đạn của ability shotgun", Owner());
            co_await Seconds(Tuning().WeaponShotGun_Delay);
        }
    }

    Routine ShootContinuously() {
        for (;;) {
            if (IsUsable()) {
                float deviation = MathExtension::Random(-bulletOffsetAngle, bulletOffsetAngle);
                Shoot(hero->GetWeaponAngle() + deviation, Tuning().WeaponShotGun_BulletSpeed_Ultimate);
            }
            co_await Seconds(1 / bulletRate);
        }
    }

    void Shoot(float angle, float speed) const {
        Bullet::Spawn(*pelletPrefab, GetProjectileOrigin(), pelletStrike, maxHits).Fly(angle, speed);
    }

    // The pellets of the latest activation. The continuous fire of the ultimate shoots the same pellets.
    const Template* pelletPrefab = nullptr;
    Strike pelletStrike;
    int maxHits = 1;
    RoutineHandle continuousFire;
};
COMPONENT(ShotGunAbility);
}  // namespace
