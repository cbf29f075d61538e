#include "engine/screen/IsWithin.h"
#include "engine/screen/Screen.h"
#include "engine/screen/Taps.h"
#include "engine/screen/Touch.h"

namespace {
// Opens a dialog's box higher or lower, if an answer or a price in it would lie under the finger that has opened it:
// who taps on takes nothing, and who knows it need not wait.
class StandsAside : public Component {
protected:
    void OnWake() override {
        if (float y = Get<Box>()->Y; !std::isnan(y)) place = y;
    }
    void OnEnable() override { RunWhileLive(Settle(), Segment::Real); }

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
        std::vector<SeenBox> all = Screens::See();
        std::erase_if(all, [this](const SeenBox& seen) { return !IsWithin(&seen.What->Owner(), Owner()); });
        Owner().Scale = popping;
        for (float aside : {0.f, -270.f, 270.f})
            if (std::ranges::all_of(all, [aside](const SeenBox& seen) { return IsFree(seen, aside); })) {
                Get<Box>()->Y = place + aside;
                return;
            }
    }

    // Whether it would take nothing there by accident, and stay on the screen.
    static bool IsFree(const SeenBox& seen, float aside) {
        constexpr float margin = 100;
        Rect there = seen.Bounds().Common(seen.Cut);
        if (there.IsEmpty()) return true;  // a list hides it
        there.Y += aside;
        auto* button = seen.What->Owner().Get<Touchable>();
        if (button && button->IsTaking() && Taps::GoOnAt(there)) return false;
        return aside == 0 || (there.Y >= margin && there.Bottom() <= Screen::Size().Y - margin);
    }

    float place = 0;
};
COMPONENT(StandsAside)
}  // namespace
