#include "app/workshop/scripts/Cover.h"

#include "engine/screen/Motion.h"
#include "engine/screen/Visual.h"
#include "engine/view/Camera.h"
#include "ui/battle/hud/ScreenEffects.h"
#include "ui/battle/hud/UIDistanceHubElite.h"

namespace {
// A frame around the whole screen, or a colour over all of it, hides nobody.
bool IsVeil(Box& box) {
    bool fillsScreen = box.Extent().X >= Screen::Size().X && box.Extent().Y >= Screen::Size().Y;
    return fillsScreen || box.Owner().GetAbove<UIFreeze>();
}
}  // namespace

std::vector<SeenBox> Cover::Panels() {
    constexpr float faint = .2f;
    std::vector<SeenBox> panels = Screens::See();
    std::erase_if(panels, [](const SeenBox& seen) {
        bool isShown = seen.Tint.A >= faint && std::ranges::any_of(seen.What->Visuals(), &Visual::IsLive);
        bool isGlow = seen.What->Owner().Get<Spin>();
        return !isShown || isGlow || IsVeil(*seen.What);
    });
    return panels;
}

bool Cover::IsOver(const SeenBox& panel, const Human& who) {
    constexpr Vec body[] = {{0, 0}, {0, .3f}, {0, .6f}, {0, .9f}, {-.35f, .3f}, {.35f, .3f}, {-.35f, .6f}, {.35f, .6f}};
    const Space world = Camera::S()->OnScreen();
    return std::ranges::any_of(body, [&](Vec part) {
        Point at = world.Out(who.Position() + part);
        return panel.Cut.Has(at) && panel.Area().Has(panel.Place.In(at));
    });
}

bool Cover::IsMarker(const SeenBox& panel) { return panel.What->Owner().GetAbove<UIDistanceItem>(); }
