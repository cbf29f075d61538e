#include "battle/enemies/TNT.h"

#include "battle/attacks/Blasts.h"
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
    RunEveryStep(object, updateRotation);
}
}  // namespace

void TNT::Set(float fuseTime, float blastSize, float boltSpeed) {
    if (bolt) bolt->SetActive(false);
    Run(ExplodeAfter(fuseTime, blastSize, boltSpeed));
}

Routine TNT::ExplodeAfter(float fuseTime, float blastSize, float boltSpeed) {
    co_await Seconds(fuseTime);
    if (bolt) co_await DropBolt(boltSpeed);
    Overlap& explosion = SpawnBlast(*blast, Owner().WorldPosition(), *this, blastSize);
    if (BlastDuration > 0) Pool::Release(explosion.Owner(), BlastDuration);
    ::Sound::Play("Explosion", Owner());
    Pool::Release(Owner());
}

Tween TNT::DropBolt(float speed) {
    constexpr float spawnMargin = .5f;  // distance above the visible area
    const Point bombPosition = Owner().WorldPosition();
    const float spawnY = Camera::GetCurrent()->GetVisibleArea().MaxY() + spawnMargin;
    const float height = std::max(spawnY - bombPosition.Y, 0.f);
    bolt->SetActive(true);
    bolt->SetWorldPosition(bombPosition + Vec{0, height});
    constexpr Point centerOfBomb{0, 0};
    return MoveTo(*bolt, centerOfBomb, {.Seconds = height / speed, .Curve = Ease::Linear});
}

void TNT::Throw(Point targetPosition, float arcHeight, float flightDuration, float blastSize) {
    constexpr float volume = .5f;
    constexpr int jumpCount = 1;
    if (!Sound.empty()) ::Sound::Play(Sound, Owner(), volume);
    const Point localTargetPosition = Owner().Parent()->ToLocal(targetPosition);
    JumpTo(Owner(), localTargetPosition, arcHeight, jumpCount, {.Seconds = flightDuration, .Curve = Ease::Linear});
    KeepRotatedInFlightDirection(Owner());
    Set(flightDuration, blastSize);
}
