#pragma once
#include <optional>

#include "engine/pictures/Renderer.h"
#include "engine/screen/Box.h"

class Touchable;

// The root of objects that belong to the screen instead of the world. The origin of its coordinate system is the center
// of the screen, and 100 pixels of the reference screen are one unit.
class Screen : public Component {
public:
    // Returns the size of the screen in pixels of the reference screen.
    static Vec Size();
    // Converts a pixel position, relative to the upper left corner, to the coordinate system of screen objects.
    static Point ToWorld(Point pixel);

protected:
    void OnWake() override { Owner().Scale = Vec{1, 1} / PixelsPerUnit; }
    void OnEnable() override;
    void OnDisable() override;
};

// A visible box with its transform, clipping and color in the current frame.
struct VisibleBox {
    Box* SourceBox;
    Transform ToScreen;  // transform from the center of the box to pixels
    Rect ClipArea;       // visible area in pixels; the box is clipped to it
    Color Tint;          // white, with the combined opacity of the box and its parents
    bool Grey;
    int Order;

    // Returns the area of the box relative to its center.
    Rect GetLocalArea() const { return Rect::FromCenter({}, SourceBox->GetLayoutSize()); }
    Rect GetScreenBounds() const;                        // the axis-aligned bounding box, in pixels
    Point GetCenter() const { return ToScreen.Origin; }  // in pixels
    // Whether this box covers the whole visible part of `other` and is not a child of it.
    bool Covers(const VisibleBox& other) const;
};

namespace Screens {
// Updates the layout and returns all visible boxes, from back to front. Omits boxes with a running closing animation.
std::vector<VisibleBox> GetVisibleUiBoxes();
// Returns nullopt if the object is not visible.
std::optional<VisibleBox> FindVisibleUiBox(const Object& object);
// Whether the box prevents touches from reaching the boxes behind it.
bool BlocksTouches(Box& box);
// Returns the topmost box at this pixel that blocks touches, or nullptr.
Box* FindTopmostBoxAt(Point pixel);
// Whether an object that ignores touches, such as a toast, covers the touchable box at this pixel.
bool HasOverlayAt(Point pixel);
// Returns the component that receives touches on this object: a component of the object itself, or of its nearest
// touchable parent. Returns nullptr if there is none.
Touchable* FindTouchableInParents(const Object* object);
// Whether a single box that blocks touches, such as the background of a dialog, covers the whole object. Also returns
// true if the object is not visible.
bool IsCovered(const Object& object);
// Like IsCovered(object), but considers only boxes for which `canBoxCover` returns true.
bool IsCovered(const Object& object, const std::function<bool(Box&)>& canBoxCover);
// Draws all screens.
void DrawAllScreens();
// Draws a box that belongs to the world, such as a health bar, with its children. The current transform defines its
// position.
void DrawUiBoxInWorld(Box& rootBox);
}  // namespace Screens
