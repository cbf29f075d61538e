// Finds the visible boxes in a tree of objects. Each box inherits the transform, clipping and color of its parent, also
// through objects without a box.
#include "engine/screen/VisibleBoxes.h"

#include <algorithm>

#include "engine/screen/IsInSubtree.h"

namespace {
// What an object passes on to its children, whether it has a box or not.
struct InheritedState {
    Transform ToScreen;
    Rect ClipArea = Unclipped;
    Color Tint;
    bool Grey = false;
    int Order = 0;

    // The y axis of objects points up, and that of the screen points down. This also reverses rotations.
    InheritedState MoveTo(const Object& child) const {
        const Point position{child.Position.X, -child.Position.Y};
        InheritedState moved = *this;
        moved.ToScreen = ToScreen * Transform::Create(position, child.Scale, -child.Rotation);
        return moved;
    }
};

class BoxCollector {
public:
    explicit BoxCollector(ClosingBoxMode closingBoxMode) : closingBoxMode(closingBoxMode) {}

    // Adds the boxes of an object and its children, from back to front.
    void AddBoxes(Object& object, InheritedState state) {
        if (Box* box = object.GetComponent<Box>()) {
            state.Tint.A *= box->Alpha;
            state.Grey |= box->Grey;
            if (box->Order) state.Order = box->Order;
            const bool isSkipped = box->IsClosing && closingBoxMode == ClosingBoxMode::Skip;
            const bool isInvisible = state.Tint.A <= 0 || state.ToScreen.GetAverageScale() == 0;
            if (isSkipped || isInvisible) return;
            const VisibleBox visibleBox{.SourceBox = box,
                                        .ToScreen = state.ToScreen,
                                        .ClipArea = state.ClipArea,
                                        .Tint = state.Tint,
                                        .Grey = state.Grey,
                                        .Order = state.Order};
            Boxes.push_back(visibleBox);
            if (box->Mask) state.ClipArea = visibleBox.GetScreenBounds().Intersection(state.ClipArea);
        }
        for (auto& child : object.Children())
            if (child->IsSelfActive()) AddBoxes(*child, state.MoveTo(*child));
    }

    std::vector<VisibleBox> Boxes;

private:
    const ClosingBoxMode closingBoxMode;
};
}  // namespace

std::vector<VisibleBox> CollectVisibleBoxes(Object& root, const Transform& rootToScreen,
                                            ClosingBoxMode closingBoxMode) {
    BoxCollector collector(closingBoxMode);
    collector.AddBoxes(root, {.ToScreen = rootToScreen});
    return std::move(collector.Boxes);
}

std::vector<VisibleBox> LayOutAndGetBoxes(Box& worldBox) {
    worldBox.UpdateLayout();
    return CollectVisibleBoxes(worldBox.Owner(), /*rootToScreen=*/{}, ClosingBoxMode::Include);
}

Rect VisibleBox::GetScreenBounds() const {
    const Vec size = SourceBox->GetLayoutSize();
    const Vec upperSide = ToScreen.XAxis * size.X, leftSide = ToScreen.YAxis * size.Y;  // oblique if the box is rotated
    return Rect::FromCenter(ToScreen.Origin, {std::fabs(upperSide.X) + std::fabs(leftSide.X),
                                              std::fabs(upperSide.Y) + std::fabs(leftSide.Y)});
}

bool VisibleBox::Covers(const VisibleBox& other) const {
    constexpr float tolerance = 1;  // pixels
    const Rect ownArea = GetScreenBounds().Intersection(ClipArea);
    const Rect otherArea = other.GetScreenBounds().Intersection(other.ClipArea).Inset(tolerance);
    // A rectangle that contains two opposite corners of another one contains the whole other rectangle.
    const bool containsOther =
        ownArea.Contains(otherArea.MinCorner()) && ownArea.Contains({otherArea.MaxX(), otherArea.MaxY()});
    return containsOther && !IsInSubtree(&SourceBox->Owner(), other.SourceBox->Owner());
}
