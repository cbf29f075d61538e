// Finds the visible boxes in a tree of objects. Each box inherits the transform, clipping and color of its parent, also
// through objects without a box.
#include "engine/screen/VisibleBoxes.h"

#include <algorithm>

#include "engine/screen/IsInSubtree.h"

namespace {
class BoxCollector {
public:
    explicit BoxCollector(ClosingBoxMode closingBoxMode) : closingBoxMode(closingBoxMode) {}

    // Adds the boxes of an object and its children, from back to front. `inherited` describes the object as if it were
    // a box without any effect.
    void AddBoxes(Object& object, const VisibleBox& inherited) {
        Box* box = object.GetComponent<Box>();
        if (!box) {
            AddBoxesOfChildren(object, inherited);
            return;
        }
        const VisibleBox visibleBox = ApplyBox(*box, inherited);
        const bool isSkipped = box->IsClosing && closingBoxMode == ClosingBoxMode::Skip;
        const bool isInvisible = visibleBox.Tint.A <= 0 || visibleBox.ToScreen.GetAverageScale() == 0;
        if (isSkipped || isInvisible) return;
        Boxes.push_back(visibleBox);

        VisibleBox parentOfChildren = visibleBox;
        if (box->Mask) parentOfChildren.ClipArea = visibleBox.GetScreenBounds().Intersection(visibleBox.ClipArea);
        AddBoxesOfChildren(object, parentOfChildren);
    }

    std::vector<VisibleBox> Boxes;

private:
    void AddBoxesOfChildren(Object& parent, const VisibleBox& parentBox) {
        for (auto& child : parent.Children())
            if (child->IsSelfActive()) AddBoxes(*child, GetInheritedState(parentBox, *child));
    }

    static VisibleBox ApplyBox(Box& box, const VisibleBox& inherited) {
        VisibleBox visibleBox = inherited;
        visibleBox.SourceBox = &box;
        visibleBox.Tint.A *= box.Alpha;
        visibleBox.Grey |= box.Grey;
        if (box.Order) visibleBox.Order = box.Order;
        return visibleBox;
    }

    // The y axis of objects points up, and that of the screen points down. This also reverses rotations.
    static VisibleBox GetInheritedState(const VisibleBox& parent, const Object& child) {
        const Point position{child.Position.X, -child.Position.Y};
        VisibleBox inherited = parent;
        inherited.ToScreen = parent.ToScreen * Transform::Create(position, child.Scale, -child.Rotation);
        return inherited;
    }

    const ClosingBoxMode closingBoxMode;
};
}  // namespace

std::vector<VisibleBox> CollectVisibleBoxes(Object& root, const Transform& rootToScreen,
                                            ClosingBoxMode closingBoxMode) {
    BoxCollector collector(closingBoxMode);
    collector.AddBoxes(root, {.SourceBox = nullptr, .ToScreen = rootToScreen, .ClipArea = Unclipped, .Grey = false});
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
