// Bruno Pine's own (hero 7): a row of firs, which hurt whom they pass and burst where they land.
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
    const Template *bulletPrefab1 = nullptr, *bulletPrefab2 = nullptr;  // a fir, and one that freezes
    const Template* leafPrefab = nullptr;                               // the ultimate's needles
    float ShootInterval = .6f;                                          // seconds between two firs
    FIELDS(bulletPrefab1, bulletPrefab2, leafPrefab, ShootInterval)

private:
    enum Branch { Icy, More, Fiery };

    TitanForm AsTitan() const override { return TitanForm::Giant(); }

    Routine Act(Evolutions has) override {
        constexpr size_t candidates = 5;
        auto near = Near(Tuning().SantaClaus_FindTargetRadius);
        near.resize(std::min(near.size(), candidates));
        if (Collider* target = MathExtension::Random(near))
            RunWithHero(Throw(Direction(target->Owner().WorldPosition() - hero->Position()), has));
        co_return;
    }

    Routine Throw(Direction way, Evolutions has) {
        auto& t = Tuning();
        Vec flight = way * (t.SantaClaus_BulletSpeed * t.SantaClaus_BulletDestroyTime);
        for (int left = Attributes.Number + (has[More] ? t.SantaClaus_IncreaseNumberTree : 0); left > 0; left--) {
            Strike strike = PlainStrikeOf(GetBaseDmg() * t.SantaClaus_ExplodeDmgMul);
            strike.Freeze = has[Icy] ? t.SantaClaus_IceFreezeTime : 0;
            Charge& tree = Charge::Load(has[Icy] ? *bulletPrefab2 : *bulletPrefab1, Muzzle(), strike,
                                        GetSize(has[Ultimate] ? t.SantaClaus_SizeTreeMulUltimate : 1));
            tree.Owner().FindInChildren<Bullet>()->Set(StrikeOf(GetBaseDmg()), Bullet::Everybody);
            if (has[Fiery]) tree.Burning(GetBaseDmg() * t.SantaClaus_FireDmgMul, 1, t.SantaClaus_FireDuration);
            if (has[Ultimate]) tree.Exploded.Connect(*this, &HeroSantaClausAbility::Scatter);
            tree.FlyTo(Muzzle() + flight, t.SantaClaus_BulletSpeed);
            Sound::Play("throw", Owner());
            co_await Seconds(ShootInterval);
        }
    }

    void Scatter(const Point& where) {
        auto& t = Tuning();
        for (int i = 0; i < t.SantaClaus_LeafNumber; i++)
            Bullet::Load(*leafPrefab, where, StrikeOf(GetBaseDmg() * t.SantaClaus_LeafDmgMul), 1)
                .Fly(360.f / float(t.SantaClaus_LeafNumber) * float(i), t.SantaClaus_BulletSpeed);
    }
};
COMPONENT(HeroSantaClausAbility)
}  // namespace
