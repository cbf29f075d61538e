// Both objects and boxes measure positions from the center of their parent. But objects measure upwards, and boxes
// downwards, like the screen.
#include "ui/battle/hud/PositionOnScreen.h"

#include "engine/screen/Screen.h"

Rect PositionOnScreen::GetParentArea(const Object& parent) {
    const Box& box = *parent.GetComponent<Box>();
    const Padding margins{box.Left, box.Top, box.Right, box.Bottom};
    return margins.GetInnerArea({0, 0, Screen::Size().X, Screen::Size().Y});
}

Rect PositionOnScreen::GetArea(const Object& child) {
    const Vec offset{child.Position.X, -child.Position.Y};
    return Rect::FromCenter(GetParentArea(*child.Parent()).Center() + offset,
                            child.GetComponent<Box>()->GetLayoutSize());
}

void PositionOnScreen::MoveTo(Object& child, Point positionOnScreen) {
    const Vec offset = positionOnScreen - GetParentArea(*child.Parent()).Center();
    Box& box = *child.GetComponent<Box>();
    box.X = offset.X;
    box.Y = offset.Y;
}
