// A bomber strikes all around the hero; it may come back, and every third one may end with something worse.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Burst.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Flight.h"
#include "battle/fight/Places.h"
#include "battle/fighters/Hero.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"
#include "save/Tuning.h"

namespace {
class AbilityAirBomb : public AbilityCycle {
public:
    const Template *fightPlane = nullptr, *effExplode = nullptr, *mine = nullptr, *effExplodeNuke = nullptr;
    FIELDS(fightPlane, effExplode, mine, effExplodeNuke)

private:
    enum Branch { Returning, Mines, Sooner };

    Routine Act(Evolutions has) override {
        int rare = Tuning().NumberDropBombBonusNuke;
        sent++;
        Run(Raid(has, has[Ultimate] && rare > 0 && sent % rare == 0));
        co_return;
    }

    Routine Raid(Evolutions has, bool nuclear) {
        int strikes = Attributes.Number;
        co_await Pass(strikes, has[Mines], false);
        if (has[Returning]) {
            co_await Seconds(.75);
            co_await Pass(strikes / 2, false, true);
        }
        if (nuclear) co_await Nuclear();
    }

    Routine Pass(int strikes, bool mines, bool back) {
        auto& t = Tuning();
        Object& plane = Pool::Spawn(*fightPlane, World::GetScene());
        constexpr float height = 1.5f, seconds = 1.5f;
        Tween crossing = CrossView(plane, height, seconds, back).OnComplete([&plane] { Pool::Release(plane); });
        Sound::Play("plane", Owner());
        co_await Seconds(.5);  // until it is above them
        Strike strike = PlainStrikeOf(SkillDmg());
        for (int i = 0; i < strikes; i++) {
            Point where = FreePlaceAround(hero->Position(), t.RadiusAirBomb);
            Burst(*effExplode, where, strike, GetSize(1));
            On::AirBombEvent.Post({hero, where});
            co_await Seconds(t.DelayAirBomb);
            if (mines) Run(LeaveMine(where));
        }
        co_await crossing;
    }

    Routine LeaveMine(Point where) {
        co_await Seconds(.3);  // the smoke has gone
        Charge::Load(*mine, where, PlainStrikeOf(hero->Dmg * Tuning().PerDmgBomb)).Wait(Tuning().ExitBomb);
    }

    // Nobody new comes until the dust has settled.
    Routine Nuclear() {
        Pool::Spawn(*effExplodeNuke, World::GetScene()).SetWorldPosition(hero->Position());
        Sound::Play("whistle", Owner());
        co_await Seconds(.8);  // while it falls
        On::StartNuclear.Post();
        Hold dust([] { On::StopNuclear.Post(); });
        Sound::Play("nuclear", Owner());
        Camera::S()->Shake(.5f, .8f);
        BattleRules::S().HitByNuclear(
            {.Agent = ObjectTag::Hero, .Value = SkillDmg(), .IsInescapable = true, .Source = hero});
        co_await Seconds(1.5);
    }

    int sent = 0;
};
COMPONENT(AbilityAirBomb)
}  // namespace
