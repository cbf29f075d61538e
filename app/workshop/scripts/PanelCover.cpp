#include "app/workshop/scripts/PanelCover.h"

#include "engine/screen/Motion.h"
#include "engine/screen/Visual.h"
#include "engine/view/Camera.h"
#include "ui/battle/hud/ScreenEffects.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

namespace {
// Whether the box is a frame or a transparent colour over the whole screen, which does not hide fighters.
bool IsVeil(Box& box) {
    bool fillsScreen = box.GetLayoutSize().X >= Screen::Size().X && box.GetLayoutSize().Y >= Screen::Size().Y;
    return fillsScreen || box.Owner().FindInParents<UIFreeze>();
}
}  // namespace

std::vector<VisibleBox> PanelCover::GetOpaquePanels() {
    constexpr float faint = .2f;
    std::vector<VisibleBox> panels = Screens::GetVisibleBoxes();
    std::erase_if(panels, [](const VisibleBox& seen) {
        bool isShown = seen.Tint.A >= faint && std::ranges::any_of(seen.Source->GetVisuals(), &Visual::IsActive);
        bool isGlow = seen.Source->Owner().Get<Spin>();
        return !isShown || isGlow || IsVeil(*seen.Source);
    });
    return panels;
}

bool PanelCover::Hides(const VisibleBox& panel, const Human& fighter) {
    constexpr Vec body[] = {{0, 0}, {0, .3f}, {0, .6f}, {0, .9f}, {-.35f, .3f}, {.35f, .3f}, {-.35f, .6f}, {.35f, .6f}};
    const Transform world = Camera::S()->GetWorldToScreen();
    return std::ranges::any_of(body, [&](Vec part) {
        Point at = world.Apply(fighter.Position() + part);
        return panel.ClipArea.Contains(at) && panel.GetLocalArea().Contains(panel.ToScreen.ApplyInverse(at));
    });
}

bool PanelCover::IsEnemyMarker(const VisibleBox& panel) {
    return panel.Source->Owner().FindInParents<UIDistanceItem>();
}
