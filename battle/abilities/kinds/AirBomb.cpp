#include "battle/abilities/AbstractAbility.h"
#include "battle/abilities/kinds/settings/AirBombSettings.h"
#include "battle/attacks/Blasts.h"
#include "battle/attacks/Charge.h"
#include "battle/fight/BattleRules.h"
#include "battle/fight/Flight.h"
#include "battle/fight/RandomPositions.h"
#include "battle/fighters/Hero.h"
#include "engine/base/FieldsOf.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/World.h"
#include "framework/Events.h"

namespace {
// A plane that bombs the area around the hero. Branches add a second pass and mines. The ultimate adds a nuclear bomb
// to some of the attacks.
class AbilityAirBomb : public RepeatingAbility {
public:
    FIELDS_OF(settings)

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
        const int nuclearInterval = settings.AttacksPerNuclearBomb();
        const bool hasNuclearBomb = evolutions[Ultimate] && nuclearInterval > 0 && attackCount % nuclearInterval == 0;
        Run(RunAttack(evolutions, hasNuclearBomb));
        co_return;
    }

    Routine RunAttack(Evolutions evolutions, bool hasNuclearBomb) {
        const int bombCount = Attributes.Number;
        co_await BombArea({.BombCount = bombCount, .PlacesMines = evolutions[Mines]});
        if (evolutions[Returning]) {
            co_await Seconds(settings.TurnDuration());
            co_await BombArea({.BombCount = bombCount / 2, .IsReturning = true});
        }
        if (hasNuclearBomb) co_await DropNuclearBomb();
    }

    Routine BombArea(AirRaid raid) {
        Tween crossing = StartPlane(raid.IsReturning ? FlightSide::FromRight : FlightSide::FromLeft);
        co_await Seconds(settings.ApproachDuration());
        Strike strike = MakeNonCriticalStrike(GetDamageWithoutBoosts());
        for (int i = 0; i < raid.BombCount; i++) {
            Point position = GetFreePositionAround(hero->Position(), settings.BombDistanceRange());
            SpawnBlast(settings.BombExplosion(), position, strike, GetSize());
            On::AirBombEvent.Post({hero, position});
            co_await Seconds(settings.BombInterval());
            if (raid.PlacesMines) Run(PlaceMine(position));
        }
        co_await crossing;
    }

    // Spawns a plane that crosses the screen and is released afterwards. Returns the movement, so that the caller can
    // wait for its end.
    Tween StartPlane(FlightSide start) {
        Object& plane = Pool::Spawn(settings.Plane(), World::GetScene());
        Tween crossing =
            FlyAcrossScreen(plane, settings.PlaneHeight(), settings.CrossingDuration(), start).OnComplete([&plane] {
                Pool::Release(plane);
            });
        Sound::Play("plane", Owner());
        return crossing;
    }

    Routine PlaceMine(Point position) {
        co_await Seconds(settings.MineDelay());
        const Strike strike = MakeNonCriticalStrike(hero->Dmg * settings.MineDamageFactor());
        Charge::Spawn(settings.Mine(), position, strike).StartFuse(settings.MineFuseTime());
    }

    Routine DropNuclearBomb() {
        Pool::Spawn(settings.NuclearBomb(), World::GetScene()).SetWorldPosition(hero->Position());
        Sound::Play("whistle", Owner());
        co_await Seconds(settings.NuclearFallDuration());
        co_await ExplodeNuclearBomb();
    }

    // No enemies spawn until the explosion has ended.
    Routine ExplodeNuclearBomb() {
        constexpr float shakeDistance = .5f, shakeDuration = .8f;  // units, seconds
        On::StartNuclear.Post();
        ScopedHold nuclearEffect([] { On::StopNuclear.Post(); });
        Sound::Play("nuclear", Owner());
        Camera::GetCurrent()->Shake(shakeDistance, shakeDuration);
        BattleRules::GetCurrent().ApplyNuclearExplosion(
            {.Agent = ObjectTag::Hero, .Value = GetDamageWithoutBoosts(), .IsInescapable = true, .Source = hero});
        co_await Seconds(settings.NuclearExplosionDuration());
    }

    AirBombSettings settings;
    int attackCount = 0;
};
COMPONENT(AbilityAirBomb);
}  // namespace
