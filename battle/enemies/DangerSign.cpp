#include "battle/enemies/DangerSign.h"

#include "battle/enemies/Enemy.h"
#include "engine/view/DrawWorld.h"
#include "engine/view/Puppet.h"
#include "engine/world/Pool.h"

namespace {
// Returns the height of the figure's head above the enemy's center, in units.
float GetHeadHeight(const Puppet& figure) {
    const float figureHeight = figure.GetSkinPicture().Size().Y * figure.Owner().Scale.Y / PixelsPerUnit;
    constexpr float tallHat = .1f;                        // as a fraction of the height
    return figureHeight * (figure.Zoom - .5f + tallHat);  // the picture grows from its feet
}

// Draws a fighter in front of all others with the same sorting order.
ScopedHold DrawInFront(SortingGroup& fighter) {
    constexpr float depthInFront = -100;  // units
    fighter.Depth += depthInFront;
    return ScopedHold([reference = Ref(fighter)] {
        if (reference) reference->Depth -= depthInFront;
    });
}
}  // namespace

ScopedHold ShowDangerSign(Enemy& attacker) {
    const Template* signTemplate = Template::Find("Enemy/DangerSign");
    if (attacker.IsBoss() || !signTemplate) return ScopedHold();
    constexpr float distanceAboveHead = .35f;
    Object& sign = Pool::Spawn(*signTemplate, attacker.Owner());
    sign.Position = {0, GetHeadHeight(*attacker.sa) + distanceAboveHead};
    std::vector<ScopedHold> holds;
    holds.push_back(Pool::KeepSpawned(sign));
    holds.push_back(DrawInFront(*attacker.GetComponent<SortingGroup>()));
    return ScopedHold(std::move(holds));
}
