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
        const float templateY = GetComponent<Box>()->Y;
        const bool isSet = !std::isnan(templateY);
        if (isSet) defaultY = templateY;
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
        Box& dialogBox = *GetComponent<Box>();
        dialogBox.Y = defaultY;
        dialogBox.Y += ChooseOffset(GetBoxesAtFullSize());
    }
    // Returns the visible boxes of the dialog as they are after the opening animation.
    std::vector<VisibleBox> GetBoxesAtFullSize() {
        const Vec animatedScale = Owner().Scale;
        Owner().Scale = {1, 1};
        std::vector<VisibleBox> boxes = Screens::GetVisibleBoxes();
        Owner().Scale = animatedScale;
        std::erase_if(boxes, [this](const VisibleBox& box) { return !IsInSubtree(&box.SourceBox->Owner(), Owner()); });
        return boxes;
    }
    // Returns how far the dialog should move down, in pixels. Negative values move it up.
    static float ChooseOffset(const std::vector<VisibleBox>& dialogBoxes) {
        constexpr float distance = 270;
        for (float offset : {0.f, -distance, distance}) {
            auto isSafe = [offset](const VisibleBox& box) { return IsSafe(box, offset); };
            if (std::ranges::all_of(dialogBoxes, isSafe)) return offset;
        }
        return 0;  // no position is safe
    }

    // Whether the box, moved by `offset` pixels, is safe from accidental taps and stays on the screen.
    static bool IsSafe(const VisibleBox& box, float offset) {
        Rect area = box.GetScreenBounds().Intersection(box.ClipArea);
        if (area.IsEmpty()) return true;  // completely clipped by a scroll view
        area.Y += offset;
        auto* button = box.SourceBox->Owner().GetComponent<Touchable>();
        if (button && button->IsClickIrreversible() && TapHistory::IsPlayerTappingNear(area)) return false;
        constexpr float screenMargin = 100;
        bool isOnScreen = area.Y >= screenMargin && area.MaxY() <= Screen::Size().Y - screenMargin;
        return isOnScreen || offset == 0;
    }

    float defaultY = 0;
};
COMPONENT(StandsAside);
}  // namespace
