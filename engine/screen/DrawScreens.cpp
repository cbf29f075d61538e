#include "engine/screen/Screen.h"

#include <optional>

#include "engine/screen/VisibleBoxes.h"
#include "engine/screen/Visual.h"

namespace {
void DrawVisuals(const VisibleBox& box) {
    const std::vector<Visual*>& visuals = box.SourceBox->GetVisuals();
    if (visuals.empty()) return;
    Renderer::TransformScope transform(box.ToScreen, box.Tint);
    for (Visual* visual : visuals) {
        if (!visual->IsActive()) continue;
        visual->DrawShadow(box.GetLocalArea());
        visual->Draw(box.GetLocalArea(), box.Grey);
    }
}

// Whether a part of the box or of its shadow can be on the screen.
bool IsNearScreen(const VisibleBox& box) {
    constexpr float maxShadowSize = 100;
    constexpr float minLineWidth = 1;  // for boxes without a width or height
    const Rect screenArea{0, 0, Screen::Size().X, Screen::Size().Y};
    const Rect bounds = box.GetScreenBounds().Expanded(minLineWidth);
    return !box.ClipArea.IsEmpty() && !bounds.Intersection(screenArea.Expanded(maxShadowSize)).IsEmpty();
}

// Clips all drawing to an area until the area changes or this object is destroyed.
class Clipping {
public:
    void SetArea(const Rect& newArea) {
        if (newArea == area) return;
        area = newArea;
        scope.reset();
        const bool isClipped = area != Unclipped;
        if (isClipped) scope.emplace(area);
    }

private:
    Rect area = Unclipped;
    std::optional<Renderer::ClipScope> scope;
};

void DrawBoxes(const std::vector<VisibleBox>& boxes) {
    Clipping clipping;
    for (const VisibleBox& box : boxes) {
        if (!IsNearScreen(box)) continue;
        clipping.SetArea(box.ClipArea);
        DrawVisuals(box);
    }
}
}  // namespace

void Screens::DrawAllScreens() { DrawBoxes(LayOutScreensAndGetBoxes(ClosingBoxMode::Include)); }

void Screens::DrawUiBoxInWorld(Box& rootBox) { DrawBoxes(LayOutAndGetBoxes(rootBox)); }
