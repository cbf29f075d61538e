// Holes that swallow who comes near.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Burst.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Hero.h"
#include "battle/map/Pickup.h"
#include "engine/base/Time.h"
#include "engine/sound/Sound.h"
#include "engine/world/Pool.h"
#include "save/Tuning.h"

namespace {
// Draws in whom the strike beside it could reach, the heavy ones hardly.
class BlackHole : public Component {
public:
    float Range = 3;
    float Force = 2.5f;  // units a second, for whoever weighs 1
    float OrbRange = 5;
    FIELDS(Range, Force, OrbRange)
    float ForceMul = 1;
    bool DrawsOrbs = false;

private:
    void Update() override {
        Point middle = Owner().WorldPosition();
        for (Collider* c : FindTargets(ShapeAt(Owner(), Range), Get<Overlap>()->Source))
            if (auto* body = c->Owner().GetAbove<Body>())
                body->Owner().SetWorldPosition(
                    MoveTowards(body->Owner().WorldPosition(), middle, Force * ForceMul / body->Mass * Time::Delta()));
        auto* opener = dynamic_cast<Hero*>(Get<Overlap>()->Source.Get());
        if (DrawsOrbs && opener && Pickups::S()) Pickups::S()->DrawOne(*opener, middle, OrbRange);
    }
};
COMPONENT(BlackHole)

class AbilityBlackHole : public AbilityCycle {
public:
    const Template *blackHolePrefab = nullptr, *blackHoleUltimatePrefab = nullptr;
    const Template* blackHoleUltimateExplodePrefab = nullptr;
    float ultimateExtraDurationAdd = 2, ultimateExplodeDmgMul = 2, ultimateExplodeSizeMul = 1.4f;
    float ultimateMagneticSForceMul = 3;
    FIELDS(blackHolePrefab, blackHoleUltimatePrefab, blackHoleUltimateExplodePrefab, ultimateExtraDurationAdd,
           ultimateExplodeDmgMul, ultimateExplodeSizeMul, ultimateMagneticSForceMul)

private:
    enum Branch { Longer, Larger, Collecting };

    Routine Act(Evolutions has) override {
        auto& t = Tuning();
        Point where = FreePlaceAround(hero->Position(), t.RadiusBlackHold);
        float seconds = GetDuration(t.ExitBlackHold * (has[Longer] ? t.ExitIncreaseBlackHold : 1) +
                                    (has[Ultimate] ? ultimateExtraDurationAdd : 0));
        Strike strike = PlainStrikeOf(GetBaseDmg());
        strike.Damage.IsFlash = false;  // it goes on too long
        Overlap& grinding = Burst(has[Ultimate] ? *blackHoleUltimatePrefab : *blackHolePrefab, where, strike,
                                  GetSize(has[Larger] ? t.SizeMulBlackHoldEl2 : 1));
        grinding.Every = t.BlackHoleDealDamageInterval;
        Object& hole = grinding.Owner();
        hole.Get<BlackHole>()->DrawsOrbs = has[Collecting];
        hole.Get<BlackHole>()->ForceMul = has[Ultimate] ? ultimateMagneticSForceMul : 1;
        Pool::GiveBack(hole, seconds);
        Sound::Play("space");
        if (has[Ultimate]) Run(Collapse(where, seconds));
        co_return;
    }

    Routine Collapse(Point where, float seconds) {
        co_await Seconds(seconds);
        Burst(*blackHoleUltimateExplodePrefab, where, PlainStrikeOf(GetBaseDmg() * ultimateExplodeDmgMul),
              ultimateExplodeSizeMul);
        Sound::Play("explosion");
    }
};
COMPONENT(AbilityBlackHole)
}  // namespace
