// Ability of Bruno Pine (hero 7): a series of fir trees that damage enemies in flight and explode on landing.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
class HeroSantaClausAbility : public AbilityCycle {
public:
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // a normal and a freezing tree
    const Template* leafPrefab = nullptr;                               // needles that trees of the ultimate scatter
    float ShootInterval = .6f;                                          // seconds between two trees
    FIELDS(bulletPrefab1, bulletPrefab2, leafPrefab, ShootInterval)

private:
    enum Branch { Icy, More, Fiery };

    TitanForm GetTitanForm() const override { return TitanForm::Giant(); }

    Routine Activate(Evolutions evolutions) override {
        constexpr size_t candidates = 5;
        auto near = FindTargetsInRadius(Tuning().SantaClaus_FindTargetRadius);
        near.resize(std::min(near.size(), candidates));
        if (Collider* target = MathExtension::Random(near))
            RunPausedWithHero(Throw(Direction(target->Owner().WorldPosition() - hero->Position()), evolutions));
        co_return;
    }

    Routine Throw(Direction way, Evolutions has) {
        auto& t = Tuning();
        Vec flight = way * (t.SantaClaus_BulletSpeed * t.SantaClaus_BulletDestroyTime);
        for (int left = Attributes.Number + (has[More] ? t.SantaClaus_IncreaseNumberTree : 0); left > 0; left--) {
            Strike strike = MakeNonCriticalStrike(GetBaseDmg() * t.SantaClaus_ExplodeDmgMul);
            strike.Freeze = has[Icy] ? t.SantaClaus_IceFreezeTime : 0;
            Charge& tree = Charge::Spawn(has[Icy] ? *bulletPrefab2 : *bulletPrefab1, GetShotOrigin(), strike,
                                         GetSize(has[Ultimate] ? t.SantaClaus_SizeTreeMulUltimate : 1));
            tree.Owner().FindInChildren<Bullet>()->Set(MakeStrike(GetBaseDmg()), Bullet::UnlimitedHits);
            if (has[Fiery]) tree.LeaveFire(GetBaseDmg() * t.SantaClaus_FireDmgMul, 1, t.SantaClaus_FireDuration);
            if (has[Ultimate]) tree.OnExploded.Connect(*this, &HeroSantaClausAbility::Scatter);
            tree.FlyTo(GetShotOrigin() + flight, t.SantaClaus_BulletSpeed);
            Sound::Play("throw", Owner());
            co_await Seconds(ShootInterval);
        }
    }

    void Scatter(const Point& where) {
        auto& t = Tuning();
        for (int i = 0; i < t.SantaClaus_LeafNumber; i++)
            Bullet::Spawn(*leafPrefab, where, MakeStrike(GetBaseDmg() * t.SantaClaus_LeafDmgMul), 1)
                .Fly(360.f / float(t.SantaClaus_LeafNumber) * float(i), t.SantaClaus_BulletSpeed);
    }
};
COMPONENT(HeroSantaClausAbility)
}  // namespace
