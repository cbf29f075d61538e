#include "engine/screen/Screen.h"

namespace {
// Changes the distances of a box from its parent's edges while the window is wider than high. A wide window has space
// for panels at the sides of the game instead of above and below the game.
//
//     view       left=0 right=0 top=360 bottom=400 InWideWindow fromLeft=0 fromRight=0 fromTop=110 fromBottom=0
class InWideWindow : public Component {
public:
    float FromLeft = Box::Unset, FromRight = Box::Unset, FromTop = Box::Unset, FromBottom = Box::Unset;
    FIELDS(FromLeft, FromRight, FromTop, FromBottom)

private:
    void OnWake() override { Update(); }
    void Update() override {
        const bool isWide = Screen::Size().X > Screen::Size().Y;
        if (isWide != usesWideLayout) SwitchLayout();
    }
    // Exchanges the current distances of the box with those for the other layout, which the fields of this component
    // store.
    void SwitchLayout() {
        usesWideLayout = !usesWideLayout;
        Box& box = *GetComponent<Box>();
        std::swap(box.Left, FromLeft);
        std::swap(box.Right, FromRight);
        std::swap(box.Top, FromTop);
        std::swap(box.Bottom, FromBottom);
    }

    bool usesWideLayout = false;
};
COMPONENT(InWideWindow);
}  // namespace
