// The round shield: shields that fly in random directions and bounce off the edges of the screen.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Bullet.h"
#include "battle/fight/Flight.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"
#include "save/Tuning.h"

namespace {
class CaptainShieldAbility : public AbilityCycle {
public:
    // Their child object `pikes` is visible for the ultimate.
    const Template *shieldPrefab = nullptr, *fireShieldPrefab = nullptr, *iceShieldPrefab = nullptr;
    const Template* flamePrb = nullptr;
    float FlameTimeExit = 1;
    int numberShieldUltimate = 6;
    FIELDS(shieldPrefab, fireShieldPrefab, iceShieldPrefab, flamePrb, FlameTimeExit, numberShieldUltimate)

private:
    enum Branch { Growing, Fiery, Icy };

    // Alternates between a normal, a burning and an icy throw.
    Routine Activate(Evolutions evolutions) override {
        evolutions[Fiery] = evolutions[Fiery] && count % 3 == 1;
        evolutions[Icy] = evolutions[Icy] && count % 3 == 2;
        count = count % 100 + 1;
        int shields = evolutions[Ultimate] ? numberShieldUltimate : Attributes.Number;
        float way = AnyAngle();
        for (int i = 0; i < shields; i++) {
            Throw(way, evolutions);
            if (evolutions[Ultimate]) way += 360.f / float(numberShieldUltimate);  // evenly distributed
            else way = AnyAngle();
        }
        Sound::Play("SFX/Tiếng ném khiên", Owner());
        co_return;
    }

    static float AnyAngle() { return MathExtension::Random(0.f, 360.f); }

    void Throw(float way, const Evolutions& has) const {
        auto& t = Tuning();
        Strike strike = MakeStrike(GetBaseDmg());
        strike.Freeze = has[Icy] ? t.WeaponShieldCaptain_TimeIce : 0;
        Bullet& shield = Bullet::Spawn(LookOf(has), GetShotOrigin(), strike, Bullet::UnlimitedHits, GetSize(1));
        shield.Fly(way, t.WeaponShieldCaptain_Force);
        Object& o = shield.Owner();
        if (auto* pikes = o.Find("pikes")) pikes->SetActive(has[Ultimate]);
        RunEveryStep(o, [&o, growth = has[Growing] ? t.WeaponShieldCaptain_Size : 0] {
            if (BounceAtViewEdge(o)) o.Scale += Vec{growth, growth};
            return false;
        });
        if (has[Fiery])
            LeaveFlameTrail(o, *flamePrb, MakeStrike(GetBaseDmg() * t.WeaponShieldCaptain_DmgFire),
                            t.DistanceFireThrowKnife, 1, FlameTimeExit);
        Pool::Release(o, GetDuration(t.WeaponShieldCaptain_Exit));
    }

    const Template& LookOf(const Evolutions& has) const {
        if (has[Icy]) return *iceShieldPrefab;
        return has[Fiery] ? *fireShieldPrefab : *shieldPrefab;
    }

    int count = 0;  // throws; returns to 1 after 100
};
COMPONENT(CaptainShieldAbility)
}  // namespace
