#include "battle/enemies/TNT.h"

#include "battle/Burst.h"
#include "engine/Pool.h"
#include "engine/Sound.h"
#include "engine/Tween.h"

COMPONENT(TNT)

Routine TNT::Burning(float fuse, float size) {
    co_await Seconds(fuse);
    Overlap& burst = Burst(*blast, Owner().WorldPosition(), *this, size);
    if (Lasts > 0) Pool::GiveBack(burst.Owner(), Lasts);
    Sound::Play("Explosion");
    Pool::GiveBack(Owner());
}

void TNT::Throw(Point to, float height, float seconds, float size) {
    Object& o = Owner();
    JumpTo(o, o.Parent()->ToLocal(to), height, 1, {.Seconds = seconds, .Curve = Ease::Linear});
    Repeat(o, [&o, last = o.Position]() mutable {  // it points where it flies
        if (o.Position != last) o.Rotation = (o.Position - last).Degrees();
        last = o.Position;
        return false;
    });
    Set(seconds, size);
}
