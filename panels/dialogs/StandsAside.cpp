#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Screen.h"
#include "engine/screen/TapHistory.h"
#include "engine/screen/Touch.h"

namespace {
// Moves a dialog up or down if one of its irreversible buttons would appear where the player is tapping. This prevents
// accidental taps.
class StandsAside : public Component {
protected:
    void OnWake() override {
        if (float y = GetComponent<Box>()->Y; !std::isnan(y)) defaultY = y;
    }
    void OnEnable() override { RunWhileActive(PositionDialog(), Segment::Real); }

private:
    // Chooses the position immediately, and again in the next step when the dialog has its final content.
    Routine PositionDialog() {
        ChoosePosition();
        co_await NextStep();
        ChoosePosition();
    }

    void ChoosePosition() {
        GetComponent<Box>()->Y = defaultY;
        Vec animatedScale = std::exchange(Owner().Scale, Vec{1, 1});
        std::vector<VisibleBox> boxes = Screens::GetVisibleBoxes();
        std::erase_if(boxes, [this](const VisibleBox& box) { return !IsInSubtree(&box.SourceBox->Owner(), Owner()); });
        Owner().Scale = animatedScale;
        constexpr float step = 270;
        for (float offset : {0.f, -step, step})
            if (std::ranges::all_of(boxes, [offset](const VisibleBox& box) { return IsSafe(box, offset); })) {
                GetComponent<Box>()->Y = defaultY + offset;
                return;
            }
    }

    // Whether the box, moved by `offset` pixels, is safe from accidental taps and stays on the screen.
    static bool IsSafe(const VisibleBox& box, float offset) {
        constexpr float margin = 100;
        Rect area = box.GetScreenBounds().Intersection(box.ClipArea);
        if (area.IsEmpty()) return true;  // completely clipped by a scroll view
        area.Y += offset;
        auto* button = box.SourceBox->Owner().GetComponent<Touchable>();
        if (button && button->IsClickIrreversible() && TapHistory::IsPlayerTappingNear(area)) return false;
        return offset == 0 || (area.Y >= margin && area.MaxY() <= Screen::Size().Y - margin);
    }

    float defaultY = 0;
};
COMPONENT(StandsAside)
}  // namespace
