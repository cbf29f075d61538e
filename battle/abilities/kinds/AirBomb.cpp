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
// A plane that bombs the area around the hero. Branches add a second pass and mines. The ultimate adds a nuclear bomb
// to some of the attacks.
class AbilityAirBomb : public RepeatingAbility {
public:
    const Template *fightPlane = nullptr, *effExplode = nullptr, *mine = nullptr, *effExplodeNuke = nullptr;
    FIELDS(fightPlane, effExplode, mine, effExplodeNuke)

private:
    enum Branch { Returning, Mines, Sooner };

    Routine Activate(Evolutions evolutions) override {
        int nuclearInterval = Tuning().NumberDropBombBonusNuke;
        attackCount++;
        Run(RunAttack(evolutions, evolutions[Ultimate] && nuclearInterval > 0 && attackCount % nuclearInterval == 0));
        co_return;
    }

    Routine RunAttack(Evolutions evolutions, bool hasNuclearBomb) {
        int strikeCount = Attributes.Number;
        co_await BombArea({.Strikes = strikeCount, .PlacesMines = evolutions[Mines]});
        if (evolutions[Returning]) {
            co_await Seconds(.75);
            co_await BombArea({.Strikes = strikeCount / 2, .IsReturning = true});
        }
        if (hasNuclearBomb) co_await DropNuclearBomb();
    }

    struct Flight {
        int Strikes;
        bool PlacesMines = false, IsReturning = false;
    };

    Routine BombArea(Flight flight) {
        auto& config = Tuning();
        Object& plane = Pool::Spawn(*fightPlane, World::GetScene());
        constexpr float height = 1.5f, seconds = 1.5f;
        Tween crossing =
            FlyAcrossScreen(plane, height, seconds, flight.IsReturning).OnComplete([&plane] { Pool::Release(plane); });
        Sound::Play("plane", Owner());
        co_await Seconds(.5);  // time until the plane is above the targets
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutStarBonus());
        for (int i = 0; i < flight.Strikes; i++) {
            Point position = GetFreePositionAround(hero->Position(), config.RadiusAirBomb);
            SpawnBlast(*effExplode, position, strike, GetSize());
            On::AirBombEvent.Post({hero, position});
            co_await Seconds(config.DelayAirBomb);
            if (flight.PlacesMines) Run(PlaceMine(position));
        }
        co_await crossing;
    }

    Routine PlaceMine(Point position) {
        co_await Seconds(.3);  // time until the smoke has cleared
        Charge::Spawn(*mine, position, MakeNonCriticalStrike(hero->Dmg * Tuning().PerDmgBomb))
            .StartFuse(Tuning().ExitBomb);
    }

    // Drops a nuclear bomb. No enemies spawn until the explosion has ended.
    Routine DropNuclearBomb() {
        Pool::Spawn(*effExplodeNuke, World::GetScene()).SetWorldPosition(hero->Position());
        Sound::Play("whistle", Owner());
        co_await Seconds(.8);  // time until the bomb hits the ground
        On::StartNuclear.Post();
        Hold nuclearEffect([] { On::StopNuclear.Post(); });
        Sound::Play("nuclear", Owner());
        constexpr float shakeDistance = .5f, shakeDuration = .8f;
        Camera::GetCurrent()->Shake(shakeDistance, shakeDuration);
        BattleRules::GetCurrent().ApplyNuclearExplosion(
            {.Agent = ObjectTag::Hero, .Value = GetDamageWithoutStarBonus(), .IsInescapable = true, .Source = hero});
        co_await Seconds(1.5);
    }

    int attackCount = 0;
};
COMPONENT(AbilityAirBomb)
}  // namespace
