// A panel of the scene Gallery, with a progress bar and a language switch.
#include "engine/device/Language.h"
#include "engine/screen/ProgressBar.h"
#include "panels/UIToggleButton.h"
#include "panels/UIView.h"

namespace {
class GalleryControls : public UIBackableView {
public:
    ProgressBar* bar = nullptr;
    UIToggleButton* toggle = nullptr;
    FIELDS_AFTER(UIBackableView, bar, toggle)
    ACTIONS(SwitchLanguage, FillBar)

    void SwitchLanguage() {
        toggle->SetToggle(!toggle->isOn());
        Language::SetCurrent(toggle->isOn() ? "vi" : "en");
    }
    // Fills another quarter of the bar. Empties a full bar.
    void FillBar() { bar->SetValue(bar->Value() >= 1 ? 0 : bar->Value() + .25f); }
};
COMPONENT(GalleryControls, UIBackableView);
}  // namespace
