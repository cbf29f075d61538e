#include "battle/attacks/Grown.h"

#include "engine/view/Particles.h"
#include "engine/view/Ribbon.h"

COMPONENT(Grown)

void Grown::Show(Object& attack, int level) {
    constexpr int last = 6;  // stars may lift a hero's own ability beyond it
    float more = float(std::min(level, last) - 1);
    for (auto* sparks : attack.AllBelow<Particles>()) sparks->Plenty = 1 + .16f * more;
    for (auto* trail : attack.AllBelow<Trail>()) trail->Larger = 1 + .12f * more;
    for (auto* beam : attack.AllBelow<Line>()) beam->Thicker = 1 + .16f * more;
    for (auto* part : attack.AllBelow<Grown>()) {
        part->Owner().SetActive(level >= part->From);
        if (part->By > 0) part->Owner().Scale = part->first * (1 + part->By * more);
    }
}
