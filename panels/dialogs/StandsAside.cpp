#include "engine/screen/IsInSubtree.h"
#include "engine/screen/Screen.h"
#include "engine/screen/TapHistory.h"
#include "engine/screen/Touch.h"

namespace {
// Opens a dialog's box higher or lower, if an answer or a price in it would lie under the finger that has opened it:
// who taps on takes nothing, and who knows it need not wait.
class StandsAside : public Component {
protected:
    void OnWake() override {
        if (float y = Get<Box>()->Y; !std::isnan(y)) place = y;
    }
    void OnEnable() override { RunWhileActive(Settle(), Segment::Real); }

private:
    // At once, and again when it has been filled for the first time.
    Routine Settle() {
        FindPlace();
        co_await NextStep();
        FindPlace();
    }

    void FindPlace() {
        Get<Box>()->Y = place;
        Vec popping = std::exchange(Owner().Scale, Vec{1, 1});
        std::vector<VisibleBox> all = Screens::GetVisibleBoxes();
        std::erase_if(all, [this](const VisibleBox& seen) { return !IsInSubtree(&seen.Source->Owner(), Owner()); });
        Owner().Scale = popping;
        for (float aside : {0.f, -270.f, 270.f})
            if (std::ranges::all_of(all, [aside](const VisibleBox& seen) { return IsFree(seen, aside); })) {
                Get<Box>()->Y = place + aside;
                return;
            }
    }

    // Whether it would take nothing there by accident, and stay on the screen.
    static bool IsFree(const VisibleBox& seen, float aside) {
        constexpr float margin = 100;
        Rect there = seen.GetScreenBounds().Intersection(seen.ClipArea);
        if (there.IsEmpty()) return true;  // a list hides it
        there.Y += aside;
        auto* button = seen.Source->Owner().Get<Touchable>();
        if (button && button->IsIrreversible() && TapHistory::IsTappingNear(there)) return false;
        return aside == 0 || (there.Y >= margin && there.MaxY() <= Screen::Size().Y - margin);
    }

    float place = 0;
};
COMPONENT(StandsAside)
}  // namespace
