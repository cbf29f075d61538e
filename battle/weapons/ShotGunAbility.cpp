#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "battle/weapons/settings/ShotGunSettings.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"

namespace {
// Ability of the scattergun, a main weapon. Fires fans of pellets in the direction that the hero faces. The ultimate
// also shoots single pellets without a pause.
class ShotGunAbility : public RepeatingAbility {
public:
    FIELDS_OF(settings)

private:
    enum Branch { Wider, SecondFan, Piercing };  // improvements that the player can choose

    struct PelletKind {
        const Template* Prefab = nullptr;
        ::Strike Strike;
        int HitCount = 1;
    };

    // Starts the shots without waiting for them, so the cooldown starts together with the first shot.
    Routine Activate(Evolutions evolutions) override {
        const Strike strike = MakeStrike(GetFullDamage());
        loadedPellets = evolutions[Piercing]
                            ? PelletKind{&settings.PiercingPellet(), strike, settings.PiercingHitCount()}
                            : PelletKind{&settings.NormalPellet(), strike, settings.NormalHitCount()};
        RunAbilityRoutine(ShootFans(loadedPellets, evolutions));
        if (evolutions[Ultimate] && !continuousFire.IsRunning())
            RunAbilityRoutine(continuousFire, ShootSinglePellets());
        co_return;
    }

    Routine ShootFans(PelletKind pellets, Evolutions evolutions) {
        const int fanCount = settings.FanCount(evolutions[SecondFan]);
        const int pelletsPerSide = settings.PelletsPerSide(evolutions[Wider]);
        const float centerAngle = hero->GetWeaponAngle();
        for (int fan = 0; fan < fanCount; fan++) {
            for (int i = -pelletsPerSide; i <= pelletsPerSide; i++)
                Shoot(pellets, centerAngle + float(i) * settings.SpreadAngle(), settings.PelletSpeed());
            Sound::Play("shotgun", Owner());
            co_await Seconds(settings.FanInterval());
        }
    }

    // Shoots the same pellets as the latest fan, in slightly different directions.
    Routine ShootSinglePellets() {
        const float maxDeviation = settings.MaxSinglePelletDeviation();
        for (;;) {
            if (IsUsable()) {
                const float deviation = MathExtension::Random(-maxDeviation, maxDeviation);
                Shoot(loadedPellets, hero->GetWeaponAngle() + deviation, settings.SinglePelletSpeed());
            }
            co_await Seconds(settings.SinglePelletInterval());
        }
    }

    void Shoot(const PelletKind& pellets, float angle, float speed) const {
        Bullet::Spawn(*pellets.Prefab, GetProjectileOrigin(), pellets.Strike, pellets.HitCount).Fly(angle, speed);
    }

    ShotGunSettings settings;
    PelletKind loadedPellets;  // set by each activation
    RoutineHandle continuousFire;
};
COMPONENT(ShotGunAbility);
}  // namespace
