#include "battle/enemies/TNT.h"

#include "battle/attacks/Blasts.h"
#include "battle/enemies/Warning.h"
#include "battle/fight/Flight.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"

COMPONENT(TNT);

namespace {
void KeepRotatedInFlightDirection(Object& object) {
    auto updateRotation = [&object, previousPosition = object.Position]() mutable {
        const Vec movement = object.Position - previousPosition;
        const bool hasMoved = object.Position != previousPosition;
        if (hasMoved) object.Rotation = movement.AngleDegrees();
        previousPosition = object.Position;
        return KeepRunning;
    };
    RunEveryStepUntilTrue(object, updateRotation);
}
}  // namespace

void TNT::StartFuse(float fuseTime, float blastSize, float fallingObjectSpeed) {
    if (bolt) bolt->SetActive(false);
    Warning::FillUp(Owner(), fuseTime);
    Run(ExplodeAfter(fuseTime, blastSize, fallingObjectSpeed));
}

Routine TNT::ExplodeAfter(float fuseTime, float blastSize, float fallingObjectSpeed) {
    co_await Seconds(fuseTime);
    if (bolt) co_await DropObjectOntoBomb(*bolt, fallingObjectSpeed);
    Overlap& explosion = SpawnBlast(*blast, Owner().WorldPosition(), *this, blastSize);
    if (BlastDuration > 0) Pool::ReleaseAfter(explosion.Owner(), BlastDuration);
    ::Sound::Play("Explosion", Owner());
    Pool::Release(Owner());
}

Tween TNT::DropObjectOntoBomb(Object& fallingObject, float speed) {
    constexpr float distanceAboveView = .5f;
    const Point bombPosition = Owner().WorldPosition();
    const float startY = Camera::GetCurrent()->GetVisibleArea().MaxY() + distanceAboveView;
    const float height = std::max(startY - bombPosition.Y, 0.f);
    fallingObject.SetActive(true);
    fallingObject.SetWorldPosition(bombPosition + Vec{0, height});
    constexpr Point centerOfParent{0, 0};
    return MoveTo(fallingObject, centerOfParent, {.Seconds = height / speed, .Curve = Ease::Linear});
}

void TNT::Throw(Point targetPosition, float arcHeight, float flightDuration, float blastSize) {
    constexpr float volume = .5f;
    if (!Sound.empty()) ::Sound::Play(Sound, Owner(), volume);
    const Point localTargetPosition = Owner().Parent()->ToLocal(targetPosition);
    JumpTo(Owner(), localTargetPosition, arcHeight, /*jumps=*/1, {.Seconds = flightDuration, .Curve = Ease::Linear});
    KeepRotatedInFlightDirection(Owner());
    StartFuse(flightDuration, blastSize);
}
