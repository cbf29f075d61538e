// The scattergun: fans of pellets in the hero's direction.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
class ShotGunAbility : public AbilityCycle {
public:
    const Template *bulletPrefab = nullptr, *bulletPrefab2 = nullptr;  // normal and piercing pellets
    float bulletRate = 8;                                              // additional shots per second with the ultimate
    float bulletOffsetAngle = 10;  // maximum random deviation of the additional shots, in degrees
    FIELDS(bulletPrefab, bulletPrefab2, bulletRate, bulletOffsetAngle)

private:
    enum Branch { Wider, Twice, Piercing };

    Routine Activate(Evolutions evolutions) override {
        auto& t = Tuning();
        looks = evolutions[Piercing] ? bulletPrefab2 : bulletPrefab;
        strike = MakeStrike(GetBaseDmg());
        targets = evolutions[Piercing] ? t.WeaponShotGun_TargetHitNumberElvo : t.WeaponShotGun_TargetHitNumber;
        int size = evolutions[Wider] ? t.WeaponShotGun_SizeElvo : t.WeaponShotGun_Size;
        RunPausedWithHero(Volleys(evolutions[Twice] ? t.WeaponShotGun_TurnElvo : t.WeaponShotGun_Turn, size));
        if (evolutions[Ultimate] && !stream.IsRunning()) RunPausedWithHero(stream, Stream());
        co_return;
    }

    Routine Volleys(int turns, int size) {
        for (float way = hero->GetWeaponAngle(); turns > 0; turns--) {
            for (int i = -size; i <= size; i++)
                Shoot(way + float(i) * Tuning().WeaponShotGun_SpreadAngle, Tuning().WeaponShotGun_BulletSpeed);
            Sound::Play("SFX/Bắn đạn của ability shotgun", Owner());
            co_await Seconds(Tuning().WeaponShotGun_Delay);
        }
    }

    Routine Stream() {
        for (;; co_await Seconds(1 / bulletRate)) {
            if (IsInactive()) continue;
            float astray = MathExtension::Random(-bulletOffsetAngle, bulletOffsetAngle);
            Shoot(hero->GetWeaponAngle() + astray, Tuning().WeaponShotGun_BulletSpeed_Ultimate);
        }
    }

    void Shoot(float way, float speed) const {
        Bullet::Spawn(*looks, GetShotOrigin(), strike, targets).Fly(way, speed);
    }

    // Values of the latest volley, which the additional shots use as well.
    const Template* looks = nullptr;
    Strike strike;
    int targets = 1;
    RoutineHandle stream;
};
COMPONENT(ShotGunAbility)
}  // namespace
