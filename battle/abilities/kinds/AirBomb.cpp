#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/kinds/settings/BombSettings.h"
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
    const Template *fightPlane = nullptr, *effExplode = nullptr, *mine = nullptr;
    const Template* effExplodeNuke = nullptr;  // shows the falling nuclear bomb, then its explosion
    FIELDS(fightPlane, effExplode, mine, effExplodeNuke)

private:
    enum Branch { Returning, Mines, Sooner };  // `Sooner` only has a shorter cooldown, which is in the ability's table

    // One pass of the plane.
    struct AirRaid {
        int BombCount;
        bool PlacesMines = false, IsReturning = false;
    };

    // Does not wait for the attack, so the cooldown starts together with the attack.
    Routine Activate(Evolutions evolutions) override {
        attackCount++;
        const int nuclearInterval = Tuning().NumberDropBombBonusNuke;
        const bool hasNuclearBomb = evolutions[Ultimate] && nuclearInterval > 0 && attackCount % nuclearInterval == 0;
        Run(RunAttack(evolutions, hasNuclearBomb));
        co_return;
    }

    Routine RunAttack(Evolutions evolutions, bool hasNuclearBomb) {
        const int bombCount = Attributes.Number;
        co_await BombArea({.BombCount = bombCount, .PlacesMines = evolutions[Mines]});
        if (evolutions[Returning]) {
            constexpr double turnDuration = .75;  // seconds until the plane comes back
            co_await Seconds(turnDuration);
            co_await BombArea({.BombCount = bombCount / 2, .IsReturning = true});
        }
        if (hasNuclearBomb) co_await DropNuclearBomb();
    }

    Routine BombArea(AirRaid raid) {
        Tween crossing = StartPlane(raid.IsReturning ? FlightSide::FromRight : FlightSide::FromLeft);
        constexpr double approachDuration = .5;  // seconds until the plane is above the targets
        co_await Seconds(approachDuration);
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutBoosts());
        for (int i = 0; i < raid.BombCount; i++) {
            Point position = GetFreePositionAround(hero->Position(), Tuning().RadiusAirBomb);
            SpawnBlast(*effExplode, position, strike, GetSize());
            On::AirBombEvent.Post({hero, position});
            co_await Seconds(Tuning().DelayAirBomb);
            if (raid.PlacesMines) Run(PlaceMine(position));
        }
        co_await crossing;
    }

    // Spawns a plane that crosses the screen and is released afterwards. Returns the movement, so that the caller can
    // wait for its end.
    Tween StartPlane(FlightSide start) {
        constexpr float height = 1.5f;            // above the center of the screen
        constexpr float crossingDuration = 1.5f;  // seconds
        Object& plane = Pool::Spawn(*fightPlane, World::GetScene());
        Tween crossing =
            FlyAcrossScreen(plane, height, crossingDuration, start).OnComplete([&plane] { Pool::Release(plane); });
        Sound::Play("plane", Owner());
        return crossing;
    }

    Routine PlaceMine(Point position) {
        constexpr double smokeDuration = .3;  // seconds until the smoke of the explosion has cleared
        co_await Seconds(smokeDuration);
        // Mines have the additional damage of icy bombs, and the fuse time of all bombs.
        const Strike strike = MakeNonCriticalStrike(hero->Dmg * BombSettings::IcyDamageFactor());
        Charge::Spawn(*mine, position, strike).StartFuse(BombSettings::FuseTime());
    }

    Routine DropNuclearBomb() {
        constexpr double fallDuration = .8;  // seconds
        Pool::Spawn(*effExplodeNuke, World::GetScene()).SetWorldPosition(hero->Position());
        Sound::Play("whistle", Owner());
        co_await Seconds(fallDuration);
        co_await ExplodeNuclearBomb();
    }

    // No enemies spawn until the explosion has ended.
    Routine ExplodeNuclearBomb() {
        constexpr double explosionDuration = 1.5;  // seconds
        constexpr float shakeDistance = .5f, shakeDuration = .8f;
        On::StartNuclear.Post();
        ScopedHold nuclearEffect([] { On::StopNuclear.Post(); });
        Sound::Play("nuclear", Owner());
        Camera::GetCurrent()->Shake(shakeDistance, shakeDuration);
        BattleRules::GetCurrent().ApplyNuclearExplosion(
            {.Agent = ObjectTag::Hero, .Value = GetDamageWithoutBoosts(), .IsInescapable = true, .Source = hero});
        co_await Seconds(explosionDuration);
    }

    int attackCount = 0;
};
COMPONENT(AbilityAirBomb);
}  // namespace
