#pragma once
#include "battle/fight/Strike.h"
#include "engine/view/Puppet.h"
#include "engine/world/Template.h"

// An attack that starts with a teleport to the target. The reaper (Grim.cpp) and each of its shadows have this
// component.
class TeleportingAttack : public Component {
public:
    Object* content = nullptr;  // mirrored to face the target
    Puppet* sa = nullptr;
    const Template* castAttack = nullptr;
    FIELDS(content, sa, castAttack)

    // Teleports to the target and attacks it. If the target has died, attacks without teleporting.
    Routine TeleportAndAttack(Ref<Collider> target, Strike strike);
    // Performs a single attack and disappears.
    Routine AttackOnceAndRelease(Ref<Collider> target, Strike strike);

private:
    Puppet& GetFigure() const { return *sa; }
    const Template& GetBlast() const { return *castAttack; }
    void TeleportBeside(const Collider& target);
};
using GrimShadow = TeleportingAttack;  // the name in template files
