#include "battle/enemies/TNT.h"

#include "battle/attacks/Blasts.h"
#include "engine/sound/Sound.h"
#include "engine/view/Camera.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"

COMPONENT(TNT)

void TNT::Set(float fuse, float size, float boltSpeed) {
    if (bolt) bolt->SetActive(false);
    Run(ExplodeAfter(fuse, size, boltSpeed));
}

Routine TNT::ExplodeAfter(float fuse, float size, float boltSpeed) {
    co_await Seconds(fuse);
    if (bolt) {
        Point here = Owner().WorldPosition();
        float above = std::max(Camera::S()->GetVisibleArea().MaxY() + .5f - here.Y, 0.f);
        bolt->SetActive(true);
        bolt->SetWorldPosition(here + Vec{0, above});
        co_await MoveTo(*bolt, {}, {.Seconds = above / boltSpeed, .Curve = Ease::Linear});
    }
    Overlap& burst = SpawnBlast(*blast, Owner().WorldPosition(), *this, size);
    if (Lasts > 0) Pool::Release(burst.Owner(), Lasts);
    ::Sound::Play("Explosion", Owner());
    Pool::Release(Owner());
}

void TNT::Throw(Point target, float height, float duration, float size) {
    if (!Sound.empty()) ::Sound::Play(Sound, Owner(), .5f);
    Object& o = Owner();
    JumpTo(o, o.Parent()->ToLocal(target), height, 1, {.Seconds = duration, .Curve = Ease::Linear});
    RunEveryStep(o, [&o, last = o.Position]() mutable {  // it points where it flies
        if (o.Position != last) o.Rotation = (o.Position - last).AngleDegrees();
        last = o.Position;
        return false;
    });
    Set(duration, size);
}
