// A plane that bombs the area around the hero. Branches add a second pass and mines. The ultimate adds a nuclear bomb
// to some of the attacks.
#include "battle/abilities/AbstractAbility.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Flight.h"
#include "battle/fight/RandomPositions.h"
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

    Routine Activate(Evolutions evolutions) override {
        int rare = Tuning().NumberDropBombBonusNuke;
        sent++;
        Run(Raid(evolutions, evolutions[Ultimate] && rare > 0 && sent % rare == 0));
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
        Tween crossing = FlyAcrossView(plane, height, seconds, back).OnComplete([&plane] { Pool::Release(plane); });
        Sound::Play("plane", Owner());
        co_await Seconds(.5);  // until the plane is above the targets
        Strike strike = MakeNonCriticalStrike(GetSkillDmg());
        for (int i = 0; i < strikes; i++) {
            Point where = GetFreePositionAround(hero->Position(), t.RadiusAirBomb);
            SpawnBlast(*effExplode, where, strike, GetSize(1));
            On::AirBombEvent.Post({hero, where});
            co_await Seconds(t.DelayAirBomb);
            if (mines) Run(LeaveMine(where));
        }
        co_await crossing;
    }

    Routine LeaveMine(Point where) {
        co_await Seconds(.3);  // until the smoke has cleared
        Charge::Spawn(*mine, where, MakeNonCriticalStrike(hero->Dmg * Tuning().PerDmgBomb))
            .WaitAsBomb(Tuning().ExitBomb);
    }

    // Damages all enemies. No new enemies spawn until the explosion has ended.
    Routine Nuclear() {
        Pool::Spawn(*effExplodeNuke, World::GetScene()).SetWorldPosition(hero->Position());
        Sound::Play("whistle", Owner());
        co_await Seconds(.8);  // while the bomb falls
        On::StartNuclear.Post();
        Hold dust([] { On::StopNuclear.Post(); });
        Sound::Play("nuclear", Owner());
        Camera::S()->Shake(.5f, .8f);
        BattleRules::S().ApplyNuclearHit(
            {.Agent = ObjectTag::Hero, .Value = GetSkillDmg(), .IsInescapable = true, .Source = hero});
        co_await Seconds(1.5);
    }

    int sent = 0;
};
COMPONENT(AbilityAirBomb)
}  // namespace
