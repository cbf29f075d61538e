// The leap of enemies with skills. The enemy jumps onto its target and lands with a blast. It cannot be hit in the air.
#include "battle/enemies/SkilledEnemy.h"
#include "battle/enemies/Warning.h"
#include "engine/view/Camera.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"

namespace {
void ShakeCamera() {
    constexpr float distance = .3f;  // units
    constexpr float duration = .4f;  // seconds
    if (Camera* camera = Camera::GetCurrent()) camera->Shake(distance, duration);
}
}  // namespace

Routine SkilledEnemy::Leap(LeapParams params) {
    constexpr float timeInAnimations = .6f;  // seconds from the take-off to the blast, without the time in the air
    // Both animations call their event "attack".
    constexpr const char *takeOffEvent = "attack", *impactEvent = "attack";

    // Takes off
    auto jumpAnimation = PlayAnimation(params.JumpAnimation);
    co_await jumpAnimation.WaitForEvent(takeOffEvent);
    SetAllCollidersEnabled(false);
    const Point landingPosition = GetTargetPosition();
    ScopedHold marker = ShowMarker(params.Marker, landingPosition, params.Size, params.AirTime + timeInAnimations);
    co_await jumpAnimation;

    // Flies
    ScopedHold flightHold = StartFlightTo(landingPosition, params.AirTime);
    co_await Seconds(params.AirTime);

    // Lands. Touching the enemy only hurts after the blast, which strikes in the next step and makes heroes immune.
    // Otherwise, the enemy would hurt them twice.
    SetHitCollidersEnabled(true);
    auto landAnimation = PlayAnimation(params.LandAnimation);
    co_await landAnimation.WaitForEvent(impactEvent);
    marker.Release();
    TriggerBlast(
        {.Area = params.Blast, .Position = landingPosition, .DamageFactor = params.DamageFactor, .Size = params.Size});
    ShakeCamera();
    co_await NextStep();
    touch->SetEnabled(true);
    co_await landAnimation;
}

// Moves the enemy to `landingPosition`. The flight stops when the returned hold is released, for example when the enemy
// dies.
ScopedHold SkilledEnemy::StartFlightTo(Point landingPosition, float duration) {
    const Tween flight = MoveToWorld(Owner(), landingPosition, {.Seconds = duration, .Curve = Ease::InOutSine});
    return ScopedHold([flight] { flight.Stop(); });
}

ScopedHold SkilledEnemy::ShowMarker(const Template* markerTemplate, Point position, float size, float duration) {
    if (!markerTemplate) return ScopedHold();
    Object& marker = SpawnMarker(*markerTemplate, position, size);
    Warning::FillUp(marker, duration);
    return Pool::KeepSpawned(marker);
}
