// Protects players from accidental taps. If the player taps quickly and a dialog opens, one of its buttons could be
// under the finger. If the button is irreversible, such as "Delete", the dialog appears higher or lower instead.
#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Screen.h"
#include "engine/screen/TapHistory.h"
#include "engine/screen/Touch.h"

namespace {
class StandsAside : public Component {
protected:
    void OnWake() override {
        const float templateY = GetComponent<Box>()->Y;
        const bool isCentered = std::isnan(templateY);  // the template contains no position
        defaultY = isCentered ? 0 : templateY;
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
        dialogBox.Y = defaultY;  // first, because the offset is relative to this position
        const float offset = ChooseVerticalOffset(GetBoxesAtFullSize());
        dialogBox.Y = defaultY + offset;
    }
    // Returns the visible boxes of the dialog as they are after the opening animation, which enlarges the dialog. For
    // this purpose, the dialog has its full size for a moment, but nothing is drawn then.
    std::vector<VisibleBox> GetBoxesAtFullSize() {
        const Vec animatedScale = Owner().Scale;
        Owner().Scale = {1, 1};
        std::vector<VisibleBox> boxes = Screens::GetVisibleUiBoxes();
        Owner().Scale = animatedScale;
        std::erase_if(boxes, [this](const VisibleBox& box) {
            const bool belongsToDialog = IsInSubtree(&box.SourceBox->Owner(), Owner());
            return !belongsToDialog || GetVisibleArea(box).IsEmpty();
        });
        return boxes;
    }
    static Rect GetVisibleArea(const VisibleBox& box) { return box.GetScreenBounds().Intersection(box.ClipArea); }

    // Returns how far the dialog should move down, in pixels. Negative values move it up.
    static float ChooseVerticalOffset(const std::vector<VisibleBox>& dialogBoxes) {
        constexpr float distance = 270;  // more than the height of a button
        if (!WouldReceiveAccidentalTap(dialogBoxes, 0)) return 0;
        for (float offset : {-distance, distance})
            if (IsOnScreen(dialogBoxes, offset) && !WouldReceiveAccidentalTap(dialogBoxes, offset)) return offset;
        return 0;
    }

    // Whether the player is tapping where an irreversible button appears if the boxes are moved down by `offset`
    // pixels.
    static bool WouldReceiveAccidentalTap(const std::vector<VisibleBox>& boxes, float offset) {
        return std::ranges::any_of(boxes, [offset](const VisibleBox& box) {
            auto* button = box.SourceBox->Owner().GetComponent<Touchable>();
            const bool isIrreversible = button && button->IsClickIrreversible();
            return isIrreversible && TapHistory::IsPlayerTappingNear(GetVisibleArea(box).Translated({0, offset}));
        });
    }

    // Whether the boxes stay on the screen if they are moved down by `offset` pixels.
    static bool IsOnScreen(const std::vector<VisibleBox>& boxes, float offset) {
        constexpr float screenMargin = 100;
        return std::ranges::all_of(boxes, [offset](const VisibleBox& box) {
            const Rect movedArea = GetVisibleArea(box).Translated({0, offset});
            return movedArea.Y >= screenMargin && movedArea.MaxY() <= Screen::Size().Y - screenMargin;
        });
    }

    float defaultY = 0;
};
COMPONENT(StandsAside);
}  // namespace
