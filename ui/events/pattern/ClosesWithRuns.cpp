#include "panels/UIView.h"
#include "panels/dialogs/ShowToast.h"
#include "ui/events/pattern/EventPart.h"

namespace {
// On a dialog that is only good for a run of its event, as the choice of a difficulty: it closes once none can begin.
class ClosesWithRuns : public Component {
    void Update() override {
        auto* dialog = Get<UIBackableView>();
        if (!dialog->IsActive() || EventSpec::Get(Owner().FindInParents<InEvent>()->Event).Window.IsActive()) return;
        dialog->Hide();
        ShowToast("End_Event");
    }
};
COMPONENT(ClosesWithRuns)
}  // namespace
