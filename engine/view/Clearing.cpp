#include "engine/view/Clearing.h"

#include "engine/pictures/Renderer.h"

COMPONENT(Clearing);

static Ref<Clearing> current;

const Clearing* Clearing::GetCurrent() { return current && current->IsActive() ? current.Get() : nullptr; }

void Clearing::OnEnable() { current = this; }

// Returns the center in world coordinates, in pixels.
static Point GetCenter(const Clearing& clearing) {
    const Point position = clearing.Owner().WorldPosition();
    return {position.X * PixelsPerUnit, -position.Y * PixelsPerUnit};
}

ClearingScope::ClearingScope(bool isApplied, const Transform& worldToDrawing) {
    const Clearing* clearing = isApplied ? Clearing::GetCurrent() : nullptr;
    if (!clearing) return;
    const float radius = clearing->Radius * clearing->Owner().WorldScale().Y * PixelsPerUnit;
    scope.emplace(worldToDrawing.Apply(GetCenter(*clearing)), radius * worldToDrawing.GetAverageScale());
}
