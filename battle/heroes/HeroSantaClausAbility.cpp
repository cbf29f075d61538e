#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Bullet.h"
#include "battle/attacks/Charge.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
// Ability of Bruno Pine (hero 7): a series of fir trees that damage enemies in flight and explode on landing.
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
        auto targets = FindTargetsInRadius(Tuning().SantaClaus_FindTargetRadius);
        targets.resize(std::min(targets.size(), candidates));
        if (Collider* target = MathExtension::Random(targets))
            RunPausedWithHero(ThrowTrees(Direction(target->Owner().WorldPosition() - hero->Position()), evolutions));
        co_return;
    }

    Routine ThrowTrees(Direction direction, Evolutions evolutions) {
        auto& t = Tuning();
        Vec movement = direction * (t.SantaClaus_BulletSpeed * t.SantaClaus_BulletDestroyTime);
        for (int remaining = Attributes.Number + (evolutions[More] ? t.SantaClaus_IncreaseNumberTree : 0);
             remaining > 0; remaining--) {
            Strike strike = MakeNonCriticalStrike(GetBaseDmg() * t.SantaClaus_ExplodeDmgMul);
            strike.Freeze = evolutions[Icy] ? t.SantaClaus_IceFreezeTime : 0;
            Charge& tree = Charge::Spawn(evolutions[Icy] ? *bulletPrefab2 : *bulletPrefab1, GetShotOrigin(), strike,
                                         GetSize(evolutions[Ultimate] ? t.SantaClaus_SizeTreeMulUltimate : 1));
            tree.Owner().FindInChildren<Bullet>()->Set(MakeStrike(GetBaseDmg()), Bullet::UnlimitedHits);
            if (evolutions[Fiery]) tree.LeaveFire(GetBaseDmg() * t.SantaClaus_FireDmgMul, 1, t.SantaClaus_FireDuration);
            if (evolutions[Ultimate]) tree.OnExploded.Connect(*this, &HeroSantaClausAbility::ScatterNeedles);
            tree.FlyTo(GetShotOrigin() + movement, t.SantaClaus_BulletSpeed);
            Sound::Play("throw", Owner());
            co_await Seconds(ShootInterval);
        }
    }

    void ScatterNeedles(const Point& position) {
        auto& t = Tuning();
        for (int i = 0; i < t.SantaClaus_LeafNumber; i++)
            Bullet::Spawn(*leafPrefab, position, MakeStrike(GetBaseDmg() * t.SantaClaus_LeafDmgMul), 1)
                .Fly(360.f / float(t.SantaClaus_LeafNumber) * float(i), t.SantaClaus_BulletSpeed);
    }
};
COMPONENT(HeroSantaClausAbility)
}  // namespace
