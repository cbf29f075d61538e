#pragma once
#include <optional>

#include "engine/pictures/Renderer.h"
#include "engine/screen/Box.h"

class Touchable;

// What hangs below this stands on the device's screen and not in the world. There it has places of its own: (0, 0) is
// the middle, and 100 pixels of the reference screen are one unit, as in the world seen at rest.
class Screen : public Component {
public:
    // Of the device, in pixels of the reference screen.
    static Vec Size();
    // Where a finger on that pixel, counted from the upper left corner, is among the places of the screen.
    static Point ToWorld(Point pixel);

protected:
    void OnWake() override { Owner().Scale = Vec{1, 1} / PixelsPerUnit; }
    void OnEnable() override;
    void OnDisable() override;
};

// A box as it is seen just now.
struct VisibleBox {
    Box* Source;
    Transform ToScreen;  // of its middle, in pixels
    Rect ClipArea;       // nothing is seen outside of this
    Color Tint;          // its own alpha and that of all above
    bool Grey;
    int Order;

    Rect GetLocalArea() const { return Rect::FromCenter({}, Source->GetLayoutSize()); }  // inside its place
    Rect GetScreenBounds() const;  // the upright rectangle around it, in pixels
    // Whether all that can be seen of one below lies under this one, and is no part of what this stands in.
    bool Covers(const VisibleBox& other) const;
};

namespace Screens {
// All boxes that are on, freshly laid out, from the undermost to the topmost; on demand those too that are leaving.
std::vector<VisibleBox> GetVisibleBoxes(bool includeClosing = false);
// How an object is seen; nothing if it is not on the screen, or off.
std::optional<VisibleBox> FindVisibleBox(const Object& object);
// Whether a finger stops at it, by what it shows or by what it does.
bool BlocksTouches(Box& box);
// The topmost box there that stops a finger.
Box* FindBoxAt(Point pixel);
// Whether something lies over it through which fingers reach, as a toast.
bool HasOverlayAt(Point pixel);
// What takes a finger that lands on an object: the nearest thing on it or above that can be touched, or nothing.
Touchable* FindTouchable(const Object* object);
// Whether all of it lies under one box that stops fingers, such as the sheet of a dialog, or is not on the screen.
bool IsCovered(const Object& object);
// The same with boxes of which that is true.
bool IsCovered(const Object& object, const std::function<bool(Box&)>& predicate);
// Draws them all.
void Draw();
// Draws a tree of boxes that stands in the world, such as a health bar, in pixels around its place.
void Draw(Box& top);
}  // namespace Screens
