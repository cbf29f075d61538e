// The scattergun: fans of pellets where the hero walks.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
class ShotGunAbility : public AbilityCycle {
public:
    const Template *bulletPrefab = nullptr, *bulletPrefab2 = nullptr;  // pellets, and steel ones
    float bulletRate = 8;                                              // shots a second that the ultimate adds
    float bulletOffsetAngle = 10;                                      // how far they stray
    FIELDS(bulletPrefab, bulletPrefab2, bulletRate, bulletOffsetAngle)

private:
    enum Branch { Wider, Twice, Piercing };

    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        looks = has[Piercing] ? bulletPrefab2 : bulletPrefab;
        strike = StrikeOf(GetBaseDmg());
        targets = has[Piercing] ? t.WeaponShotGun_TargetHitNumberElvo : t.WeaponShotGun_TargetHitNumber;
        int size = has[Wider] ? t.WeaponShotGun_SizeElvo : t.WeaponShotGun_Size;
        RunWithHero(Volleys(has[Twice] ? t.WeaponShotGun_TurnElvo : t.WeaponShotGun_Turn, size));
        if (has[Ultimate] && !stream.IsRunning()) RunWithHero(stream, Stream());
        co_return;
    }

    Routine Volleys(int turns, int size) {
        for (float way = hero->WeaponAim(); turns > 0; turns--) {
            for (int i = -size; i <= size; i++)
                Shoot(way + float(i) * Tuning().WeaponShotGun_SpreadAngle, Tuning().WeaponShotGun_BulletSpeed);
            Sound::Play("SFX/Bắn đạn của ability shotgun", Owner());
            co_await Seconds(Tuning().WeaponShotGun_Delay);
        }
    }

    Routine Stream() {
        for (;; co_await Seconds(1 / bulletRate)) {
            if (IsAtRest()) continue;
            float astray = MathExtension::Random(-bulletOffsetAngle, bulletOffsetAngle);
            Shoot(hero->WeaponAim() + astray, Tuning().WeaponShotGun_BulletSpeed_Ultimate);
        }
    }

    void Shoot(float way, float speed) const { Bullet::Load(*looks, Muzzle(), strike, targets).Fly(way, speed); }

    // As of the last volley.
    const Template* looks = nullptr;
    Strike strike;
    int targets = 1;
    RoutineHandle stream;
};
COMPONENT(ShotGunAbility)
}  // namespace
