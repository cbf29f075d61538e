#include "battle/enemies/TNT.h"

#include "engine/Pool.h"
#include "engine/Sound.h"
#include "engine/World.h"

COMPONENT(TNT)

Routine TNT::Burning(float fuse, float size) {
    co_await Seconds(fuse);
    auto* burst = Pool::Spawn<Overlap>(*blast, World::Scene());
    burst->Owner().SetWorldPosition(Owner().WorldPosition());
    burst->Owner().Scale = {size, size};
    static_cast<Strike&>(*burst) = *this;
    burst->Ray();
    Sound::Play("Explosion");
    Pool::GiveBack(Owner());
}
