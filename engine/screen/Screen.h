#pragma once
#include <optional>

#include "engine/pictures/Renderer.h"
#include "engine/screen/Box.h"

class Touchable;

// The root of objects that belong to the screen instead of the world. Its coordinate system has its origin in the
// center of the screen, and 100 pixels of the reference screen are one unit.
class Screen : public Component {
public:
    // Returns the size of the screen in pixels of the reference screen.
    static Vec Size();
    // Converts a pixel, counted from the upper left corner, into a position in the coordinate system of screen objects.
    static Point ToWorld(Point pixel);

protected:
    void OnWake() override { Owner().Scale = Vec{1, 1} / PixelsPerUnit; }
    void OnEnable() override;
    void OnDisable() override;
};

// A box with everything that affects how it is drawn in the current frame.
struct VisibleBox {
    Box* Source;
    Transform ToScreen;  // from the center of the box to pixels
    Rect ClipArea;       // in pixels; the box is clipped to this area
    Color Tint;          // white, with the combined opacity of the box and its parents
    bool Grey;
    int Order;

    Rect GetLocalArea() const {
        return Rect::FromCenter({}, Source->GetLayoutSize());
    }                              // relative to the center of the box
    Rect GetScreenBounds() const;  // the axis-aligned bounding box, in pixels
    // Whether this box covers the whole visible part of `other`, and is not inside of it.
    bool Covers(const VisibleBox& other) const;
};

namespace Screens {
// Updates the layout and returns all visible boxes, from back to front. Boxes with a closing animation are optional.
std::vector<VisibleBox> GetVisibleBoxes(bool includeClosing = false);
// Returns nullopt if the object is not visible.
std::optional<VisibleBox> FindVisibleBox(const Object& object);
// Whether the box keeps touches from reaching the boxes behind it.
bool BlocksTouches(Box& box);
// Returns the topmost box at this pixel that blocks touches, or nullptr.
Box* FindBoxAt(Point pixel);
// Whether something that ignores touches, such as a toast, covers the touchable box at this pixel.
bool HasOverlayAt(Point pixel);
// Returns the component that receives touches on this object. It belongs to the object or its nearest parent that has
// one. Returns nullptr if there is none.
Touchable* FindTouchable(const Object* object);
// Whether a single box that blocks touches, such as the background of a dialog, covers the whole object. Also returns
// true if the object is not visible.
bool IsCovered(const Object& object);
// Like IsCovered(object), but considers only boxes for which `predicate` returns true.
bool IsCovered(const Object& object, const std::function<bool(Box&)>& predicate);
// Draws all screens.
void Draw();
// Draws a box that belongs to the world, such as a health bar, with its children. The current transform defines its
// position.
void Draw(Box& top);
}  // namespace Screens
