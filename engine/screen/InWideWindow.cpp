#include "engine/screen/Screen.h"

namespace {
// In a window that is wider than high, these distances to the sides count in place of the box's own: there is room
// beside the game for what else stands above or below it.
//
//     view       left=0 right=0 top=360 bottom=400 InWideWindow fromLeft=0 fromRight=0 fromTop=110 fromBottom=0
class InWideWindow : public Component {
public:
    float FromLeft = Box::Unset, FromRight = Box::Unset, FromTop = Box::Unset, FromBottom = Box::Unset;
    FIELDS(FromLeft, FromRight, FromTop, FromBottom)

private:
    void OnWake() override { Update(); }
    void Update() override {
        bool isWide = Screen::Size().X > Screen::Size().Y;
        if (std::exchange(wasWide, isWide) == isWide) return;
        Box& box = *Get<Box>();
        std::swap(box.Left, FromLeft);
        std::swap(box.Right, FromRight);
        std::swap(box.Top, FromTop);
        std::swap(box.Bottom, FromBottom);
    }

    bool wasWide = false;
};
COMPONENT(InWideWindow)
}  // namespace
