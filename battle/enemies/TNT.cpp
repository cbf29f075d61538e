#include "battle/enemies/TNT.h"

#include "battle/attacks/Blasts.h"
#include "battle/fight/Flight.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"

COMPONENT(TNT)

void TNT::Set(float fuseTime, float blastSize, float boltSpeed) {
    if (bolt) bolt->SetActive(false);
    Run(ExplodeAfter(fuseTime, blastSize, boltSpeed));
}

Routine TNT::ExplodeAfter(float fuseTime, float blastSize, float boltSpeed) {
    co_await Seconds(fuseTime);
    if (bolt) {
        Point position = Owner().WorldPosition();
        float height = std::max(Camera::GetCurrent()->GetVisibleArea().MaxY() + .5f - position.Y, 0.f);
        bolt->SetActive(true);
        bolt->SetWorldPosition(position + Vec{0, height});
        co_await MoveTo(*bolt, {}, {.Seconds = height / boltSpeed, .Curve = Ease::Linear});
    }
    Overlap& explosion = SpawnBlast(*blast, Owner().WorldPosition(), *this, blastSize);
    if (Lasts > 0) Pool::Release(explosion.Owner(), Lasts);
    ::Sound::Play("Explosion", Owner());
    Pool::Release(Owner());
}

void TNT::Throw(Point targetPosition, float arcHeight, float flightDuration, float blastSize) {
    if (!Sound.empty()) ::Sound::Play(Sound, Owner(), .5f);
    Object& object = Owner();
    JumpTo(object, object.Parent()->ToLocal(targetPosition), arcHeight, 1,
           {.Seconds = flightDuration, .Curve = Ease::Linear});
    auto turnInFlightDirection = [&object, previousPosition = object.Position]() mutable {
        if (object.Position != previousPosition) object.Rotation = (object.Position - previousPosition).AngleDegrees();
        previousPosition = object.Position;
        return KeepRunning;
    };
    RunEveryStep(object, turnInFlightDirection);
    Set(flightDuration, blastSize);
}
