#include "panels/rewards/UIDummy.h"

#include "engine/base/Chance.h"
#include "engine/world/Pool.h"
#include "engine/world/Tween.h"
#include "framework/Draws.h"

void UIDummy::Loot(Point start, Object& end, std::function<void()> arrived) {
    Owner().SetWorldPosition(start);
    Run(Fly(end, std::move(arrived)));
}

Routine UIDummy::Fly(Ref<Object> end, std::function<void()> arrived) {
    Point aside = Owner().Position + WorldChance().InCircle() * 170;
    co_await JumpTo(Owner(), aside, 120, 1, {.5f, Ease::OutQuad});
    co_await MoveToWorld(Owner(), end->WorldPosition(), {MathExtension::Random(.3f, .8f), Ease::InQuad});
    arrived();
    Pool::GiveBack(Owner());
}

COMPONENT(UIDummy)
