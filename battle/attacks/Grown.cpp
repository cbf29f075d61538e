#include "battle/attacks/Grown.h"

#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"

COMPONENT(Grown)

void Grown::ShowAbilityLevel(Object& attack, int level) {
    constexpr int last = 6;  // stars may lift a hero's own ability beyond it
    float more = float(std::min(level, last) - 1);
    for (auto* sparks : attack.FindAllInChildren<Particles>()) sparks->CountFactor = 1 + .16f * more;
    for (auto* trail : attack.FindAllInChildren<Trail>()) trail->SizeFactor = 1 + .12f * more;
    for (auto* beam : attack.FindAllInChildren<Line>()) beam->WidthFactor = 1 + .16f * more;
    for (auto* part : attack.FindAllInChildren<Grown>()) {
        part->Owner().SetActive(level >= part->From);
        if (part->By > 0) part->Owner().Scale = part->baseScale * (1 + part->By * more);
    }
}
