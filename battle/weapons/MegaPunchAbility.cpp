#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of the comet fist, a main weapon. Launches giant fists in the direction that the hero faces.
class MegaPunchAbility : public RepeatingAbility {
public:
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // a normal fist and a slow fist of the ultimate
    float speedMoveMegaPunch = 9, speedMoveMegaPunchExtra = 3;
    int numberMegaPunchExtra = 3;
    float timeBtwMegaPunchExtra = .2f;  // seconds
    FIELDS(bulletPrefab1, bulletPrefab2, speedMoveMegaPunch, speedMoveMegaPunchExtra, numberMegaPunchExtra,
           timeBtwMegaPunchExtra)

private:
    enum Branch { Backwards, Pushing, Larger };  // improvements that the player can choose

    TitanModifiers GetTitanModifiers() const override { return TitanModifiers::CreateForUnchangedAbility(); }

    Routine Activate(Evolutions evolutions) override {
        constexpr int extraPunchInterval = 3;     // with the ultimate, every third attack has additional punches
        constexpr float oppositeDirection = 180;  // degrees
        float angle = hero->GetWeaponAngle();
        Punch(*bulletPrefab1, angle, speedMoveMegaPunch, evolutions);
        if (evolutions[Backwards]) Punch(*bulletPrefab1, angle + oppositeDirection, speedMoveMegaPunch, evolutions);
        countAttack++;
        bool hasExtraPunches = evolutions[Ultimate] && countAttack % extraPunchInterval == 0;
        if (hasExtraPunches) RunAbilityRoutine(PunchRandomly(evolutions));
        co_return;
    }

    Routine PunchRandomly(Evolutions evolutions) {
        for (int i = 0; i < numberMegaPunchExtra; i++) {
            Punch(*bulletPrefab2, MathExtension::Random(0.f, 360.f), speedMoveMegaPunchExtra, evolutions);
            co_await Seconds(timeBtwMegaPunchExtra);
        }
    }

    void Punch(const Template& prefab, float angle, float speed, const Evolutions& evolutions) const {
        constexpr float startDistance = .6f;  // distance from the hero
        Point startPosition = GetProjectileOrigin() + Direction::FromDegrees(angle) * startDistance;
        Strike strike = MakeStrike(GetFullDamage());
        strike.Force = evolutions[Pushing] ? Tuning().WeaponMegaPunch_ForceEvolve2 : 0;
        float size = GetSize(evolutions[Larger] ? Tuning().WeaponMegaPunch_SizeEvolve3 : 1);
        Bullet& fist = Bullet::Spawn(prefab, startPosition, strike, Bullet::UnlimitedHits, size);
        fist.Fly(angle, speed);
        Sound::Play("throw", Owner());
    }

    int countAttack = 0;
};
COMPONENT(MegaPunchAbility);
}  // namespace
