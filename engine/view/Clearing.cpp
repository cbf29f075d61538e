/*
 * Keeps a list of circles that were enabled, from which a ClearingScope opens fading scopes in
 * drawing coordinates and holds them until it is destroyed.
 */
#include "engine/view/Clearing.h"

#include <algorithm>
#include <vector>

#include "engine/pictures/Renderer.h"

COMPONENT(Clearing);
COMPONENT(Veil);

static std::vector<Ref<Clearing>> clearings;  // in the order in which they were enabled

void Clearing::OnEnable() {
    // Drops empty references too. Without removing itself, a re-enabled clearing would take two
    // places.
    std::erase_if(clearings, [this](Clearing* clearing) { return !clearing || clearing == this; });
    clearings.push_back(this);
}

// Returns the center in world coordinates, in pixels.
static Point GetCenter(const Clearing& clearing) {
    const Point position = clearing.Owner().WorldPosition();
    // World y points up, but drawing y points down.
    return {position.X * PixelsPerUnit, -position.Y * PixelsPerUnit};
}

ClearingScope::ClearingScope(bool isApplied, AttackLayer layer, const Transform& worldToDrawing) {
    if (!isApplied) return;
    size_t count = 0;
    for (const Clearing* clearing : clearings) {
        // Disabled clearings stay in the list, so they are skipped here.
        if (!clearing || !clearing->IsActive()) continue;
        if (clearing->KeepsTraces && layer == AttackLayer::Ground) continue;
        // Skipped clearings don't count. Of five that apply, the one enabled last has no effect.
        if (count == maxClearings) return;
        const float radius = clearing->Radius * clearing->Owner().WorldScale().Y * PixelsPerUnit;
        scopes[count++].emplace(worldToDrawing.Apply(GetCenter(*clearing)), radius * worldToDrawing.GetAverageScale());
    }
}
