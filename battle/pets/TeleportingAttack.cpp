#include "battle/pets/TeleportingAttack.h"

#include "battle/attacks/Blasts.h"
#include "engine/world/Pool.h"
#include "framework/Draws.h"

COMPONENT(GrimShadow);

Routine TeleportingAttack::TeleportAndAttack(Ref<Collider> target, Strike strike) {
    if (target && target->IsActive()) TeleportBeside(*target);
    AnimationPlayback attack = GetFigure().Play("Attack");
    co_await attack.WaitForEvent("attack");
    SpawnBlast(GetBlast(), Owner().WorldPosition(), strike);
    co_await attack;
}

Routine TeleportingAttack::AttackOnceAndRelease(Ref<Collider> target, Strike strike) {
    co_await GetFigure().Play("Teleport_Atk");
    co_await TeleportAndAttack(target, strike);
    Pool::Release(Owner());
}

// Teleports to the left or right side of the target and turns towards the target.
void TeleportingAttack::TeleportBeside(const Collider& target) {
    const bool isOnRightSide = MathExtension::RandomBool();
    const float offsetX = isOnRightSide ? 1 : -1;
    Owner().SetWorldPosition(target.Owner().WorldPosition() + Vec{offsetX, 0});
    content->Scale.X = -offsetX;
}
