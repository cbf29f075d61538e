// Finds all visible boxes on the screen, in the order in which they are drawn.
#include "engine/screen/Screen.h"

#include <algorithm>

#include "engine/screen/IsInSubtree.h"
#include "engine/screen/VisibleBoxes.h"

COMPONENT(Screen);

namespace {
std::vector<Screen*> screens;  // enabled screens

// Returns the state that a child inherits from its parent.
VisibleBox GetInheritedState(const VisibleBox& parent, const Object& child) {
    const Point position{child.Position.X, -child.Position.Y};
    VisibleBox inherited = parent;
    inherited.ToScreen = parent.ToScreen * Transform::Create(position, child.Scale, -child.Rotation);
    return inherited;
}

// Adds an object and its children to `result`, from back to front. `inherited` contains the state that the object
// inherits.
void CollectVisibleBoxes(Object& object, const VisibleBox& inherited, ClosingBoxMode closingBoxMode,
                         std::vector<VisibleBox>& result) {
    VisibleBox current = inherited;
    if (Box* box = object.GetComponent<Box>()) {
        if (box->IsClosing && closingBoxMode == ClosingBoxMode::Skip) return;
        current.SourceBox = box;
        current.Tint.A *= box->Alpha;
        current.Grey |= box->Grey;
        if (box->Order) current.Order = box->Order;
        const bool isInvisible = current.Tint.A <= 0 || current.ToScreen.GetAverageScale() == 0;
        if (isInvisible) return;
        result.push_back(current);
        if (box->Mask) current.ClipArea = current.GetScreenBounds().Intersection(current.ClipArea);
    }
    for (auto& child : object.Children())
        if (child->IsSelfActive())
            CollectVisibleBoxes(*child, GetInheritedState(current, *child), closingBoxMode, result);
}

// Returns the state that the root box of a tree inherits: not clipped, opaque and in color.
VisibleBox MakeRootState(const Transform& toScreen) {
    return {.SourceBox = nullptr, .ToScreen = toScreen, .ClipArea = Unclipped, .Tint = {}, .Grey = false, .Order = 0};
}

// Updates the layout of an enabled screen. Its root may have a box, or several children with boxes.
void UpdateLayout(Object& root) {
    if (Box* rootBox = root.GetComponent<Box>()) {
        rootBox->UpdateLayout();
        return;
    }
    for (auto& child : root.Children())
        if (Box* childBox = child->GetComponent<Box>()) childBox->UpdateLayout();
}
}  // namespace

std::vector<VisibleBox> LayOutScreensAndGetBoxes(ClosingBoxMode closingBoxMode) {
    const Point screenCenter = Point() + Screen::Size() / 2;
    const Transform fromCenterToCorner = Transform::Create(screenCenter);
    std::vector<VisibleBox> boxes;
    for (Screen* screen : screens) {
        UpdateLayout(screen->Owner());
        CollectVisibleBoxes(screen->Owner(), MakeRootState(fromCenterToCorner), closingBoxMode, boxes);
    }
    std::ranges::stable_sort(boxes, {}, &VisibleBox::Order);
    return boxes;
}

std::vector<VisibleBox> LayOutAndGetBoxes(Box& worldBox) {
    worldBox.UpdateLayout();
    std::vector<VisibleBox> boxes;
    CollectVisibleBoxes(worldBox.Owner(), MakeRootState({}), ClosingBoxMode::Include, boxes);
    return boxes;
}

void Screen::OnEnable() { screens.push_back(this); }
void Screen::OnDisable() { std::erase(screens, this); }

Vec Screen::Size() { return Renderer::GetScreenSize(); }
Point Screen::ToWorld(Point pixel) {
    Vec offset = pixel - Point() - Size() / 2;
    return {offset.X / PixelsPerUnit, -offset.Y / PixelsPerUnit};
}

Rect VisibleBox::GetScreenBounds() const {
    Vec size = SourceBox->GetLayoutSize(), x = ToScreen.XAxis * size.X, y = ToScreen.YAxis * size.Y;
    return Rect::FromCenter(ToScreen.Origin, {std::fabs(x.X) + std::fabs(y.X), std::fabs(x.Y) + std::fabs(y.Y)});
}

bool VisibleBox::Covers(const VisibleBox& other) const {
    constexpr float tolerance = 1;  // pixels
    Rect ownArea = GetScreenBounds().Intersection(ClipArea);
    Rect otherArea = other.GetScreenBounds().Intersection(other.ClipArea).Inset(tolerance);
    return ownArea.Contains({otherArea.X, otherArea.Y}) && ownArea.Contains({otherArea.MaxX(), otherArea.MaxY()}) &&
           !IsInSubtree(&SourceBox->Owner(), other.SourceBox->Owner());
}

std::vector<VisibleBox> Screens::GetVisibleUiBoxes() { return LayOutScreensAndGetBoxes(ClosingBoxMode::Skip); }

std::optional<VisibleBox> Screens::FindVisibleUiBox(const Object& object) {
    for (auto& box : GetVisibleUiBoxes())
        if (&box.SourceBox->Owner() == &object) return box;
    return {};
}
