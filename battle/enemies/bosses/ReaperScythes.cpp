// How the reaper attacks with scythes: it throws one like a boomerang, or plants a ring of them around the hero.
#include "battle/enemies/Warning.h"
#include "battle/enemies/bosses/EnemyGrimReaper.h"
#include "battle/fight/RandomPositions.h"
#include "engine/base/Time.h"
#include "engine/view/Puppet.h"
#include "engine/world/Tween.h"

// The flight ends early if the object is released, because animations end with their object.
static void FlyThereAndBack(Object& object, Point start, Point turningPoint, float duration) {
    const Motion oneWay{.Seconds = duration / 2, .Curve = Ease::Linear};
    auto flyBack = [&object, start, oneWay] { MoveToWorld(object, start, oneWay); };
    MoveToWorld(object, turningPoint, oneWay).OnComplete(flyBack);
}

Routine EnemyGrimReaper::ThrowScythe() {
    auto throwing = PlayAnimation("Skill1");
    co_await throwing.WaitForEvent("attack");
    const double scytheReturnTime = StartScytheFlight();
    co_await throwing;
    LoopAnimation("Idle_B");
    co_await Seconds(float(scytheReturnTime - Time::Now()));
    co_await PlayAnimation("Idle_B_to_Idle");
}

// Makes a scythe fly towards the hero and back. It damages all targets on its way. Returns the game time at which
// it is back.
double EnemyGrimReaper::StartScytheFlight() {
    const float flightDuration = settings.ScytheFlightDuration();
    const Point handPosition = settings.Hand()->WorldPosition();
    const Direction towardsHero(GetHeroPosition() - handPosition);
    const Point turningPoint = handPosition + towardsHero * (settings.ScytheSpeed() * (flightDuration / 2));
    const AreaParams scytheParams{
        .Area = settings.FlyingScythe(), .Position = handPosition, .DamageFactor = settings.FlyingScytheDamageFactor()};
    Overlap* scythe = SpawnDamageArea(scytheParams, flightDuration);
    FlyThereAndBack(scythe->Owner(), handPosition, turningPoint, flightDuration);
    return Time::Now() + flightDuration;
}

// Shows a ring of markers, then plants a scythe at each marker that still exists.
Routine EnemyGrimReaper::PlantScythes() {
    const std::vector<Ref<Object>> scytheMarkers = SpawnMarkersAroundHero();
    co_await Seconds(settings.PlantingWarningDuration());
    for (const Object* marker : scytheMarkers)
        if (marker) PlantScythe(marker->WorldPosition());
    ClearMarkers();  // otherwise, they would stay until the boss dies
}

std::vector<Ref<Object>> EnemyGrimReaper::SpawnMarkersAroundHero() {
    const std::vector<Point> positions = GetRandomPositionWithoutOverlapping(
        GetHeroPosition(), settings.RingRadius(), settings.MinScytheSpacing(), settings.PlantedScytheCount());
    std::vector<Ref<Object>> scytheMarkers;
    for (Point position : positions) {
        Object& marker = SpawnMarker(*settings.ScytheMarker(), position);
        Warning::FillUp(marker, settings.PlantingWarningDuration());
        RemoveWhenBossDies(marker);
        scytheMarkers.push_back(&marker);
    }
    return scytheMarkers;
}

void EnemyGrimReaper::PlantScythe(Point position) {
    SpawnDamageArea(
        {.Area = settings.PlantedScythe(), .Position = position, .DamageFactor = settings.PlantedScytheDamageFactor()},
        settings.PlantedScytheDuration());
}
