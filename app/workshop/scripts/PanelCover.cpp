#include "app/workshop/scripts/PanelCover.h"

#include "engine/screen/Motion.h"
#include "engine/screen/Visual.h"
#include "engine/view/Camera.h"
#include "ui/battle/hud/ScreenEffects.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

namespace {
// Whether the box belongs to an effect that covers the whole screen. Such effects do not hide fighters.
bool IsFullScreenOverlay(Box& box) {
    bool fillsScreen = box.GetLayoutSize().X >= Screen::Size().X && box.GetLayoutSize().Y >= Screen::Size().Y;
    return fillsScreen || box.Owner().FindComponentInParents<UIFreeze>();
}

// Spinning decorations do not count, because they hide objects only for a moment.
bool HidesObjects(const VisibleBox& panel) {
    constexpr float minOpacity = .2f;
    const bool hasContent = std::ranges::any_of(panel.SourceBox->GetVisuals(), &Visual::IsActive);
    const bool isSpinning = panel.SourceBox->Owner().GetComponent<Spin>();
    return hasContent && panel.Tint.A >= minOpacity && !isSpinning && !IsFullScreenOverlay(*panel.SourceBox);
}
}  // namespace

std::vector<VisibleBox> PanelCover::GetOpaquePanels() {
    std::vector<VisibleBox> panels = Screens::GetVisibleUiBoxes();
    std::erase_if(panels, [](const VisibleBox& panel) { return !HidesObjects(panel); });
    return panels;
}

bool PanelCover::CoversFighter(const VisibleBox& panel, const Human& fighter) {
    // Offsets from the fighter's feet.
    constexpr Vec bodyPoints[] = {{0, 0},       {0, .3f},    {0, .6f},     {0, .9f},
                                  {-.35f, .3f}, {.35f, .3f}, {-.35f, .6f}, {.35f, .6f}};
    const Transform worldToScreen = Camera::GetCurrent()->GetWorldToScreenTransform();
    return std::ranges::any_of(bodyPoints, [&](Vec offset) {
        const Point pixel = worldToScreen.Apply(fighter.Position() + offset);
        return panel.ClipArea.Contains(pixel) && panel.GetLocalArea().Contains(panel.ToScreen.ApplyInverse(pixel));
    });
}

bool PanelCover::IsEnemyDistanceMarker(const VisibleBox& panel) {
    return panel.SourceBox->Owner().FindComponentInParents<UIDistanceItem>();
}
