#include "panels/UIView.h"
#include "panels/dialogs/ShowToast.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// Closes a dialog when its event ends. Used for dialogs that start a run, such as the choice of a difficulty.
class ClosesWithRuns : public Component {
    void Update() override {
        auto* dialog = GetComponent<UIBackableView>();
        if (!dialog->IsActive()) return;
        const EventSpec& event = EventSpec::Get(Owner().FindComponentInParents<InEvent>()->Event);
        if (event.Window.IsActive()) return;
        dialog->Hide();
        ShowNotice("End_Event");
    }
};
COMPONENT(ClosesWithRuns);
}  // namespace
